#pragma once

#include "client/rules/data/HexPos.h"
#include "client/world/camera/GroundCameraDirector.h"

// Moves the map's camera elsewhere. Over long distances it rises, so that the player sees where it is going.
struct WorldCameraUtils {
  using Curve = engine::Curve;
  using Vector3 = engine::Vector3;

  static void CenterOnHex(GroundCameraDirector& director, HexPos hex, float duration, const Curve& motionCurve,
                          const Curve& zoomCurve);
  static void SmartMoveTo(GroundCameraDirector& director, const Vector3& groundPos, float duration,
                          const Curve& motionCurve, const Curve& zoomCurve);
  // Shows a hex found by a search. The camera ends zoomed out if the search covered a radius of 2 hexes or more.
  static void CenterForSearch(GroundCameraDirector& director, HexPos hex, int searchRadius);
  static void MoveToPosZoomOut(GroundCameraDirector& director, const Vector3& groundPos);
  static void MoveToPosUpAndDown(GroundCameraDirector& director, const Vector3& groundPos, float distance);
};
