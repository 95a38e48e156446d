/*
 * Turns a request to show a place into a single MoveTo call on the director, choosing target zoom,
 * duration and curves by distance or search radius. Near targets keep the caller's timing, while
 * far ones and searches use the shared curves and a duration computed from the distance.
 */
#include "client/world/camera/WorldCameraUtils.h"

#include <algorithm>

#include "client/fx/CurveManager.h"
#include "client/world/data/HexGrid.h"

namespace {

using engine::Vector3;

float DistanceTo(const GroundCameraDirector& director, const Vector3& groundPos) {
  return glm::distance(director.CurrentLookAtPoint(), groundPos);
}
// One second plus one for each 25 units, up to 4: 50 units take 3 seconds, 75 or more take 4.
float SecondsFor(float distance) { return std::min(distance / 25, 3.f) + 1; }

}  // namespace

void WorldCameraUtils::CenterOnHex(GroundCameraDirector& director, HexPos hex, float duration, const Curve& motionCurve,
                                   const Curve& zoomCurve) {
  SmartMoveTo(director, HexGrid::HexToWorld(hex), duration, motionCurve, zoomCurve);
}

void WorldCameraUtils::SmartMoveTo(GroundCameraDirector& director, const Vector3& groundPos, float duration,
                                   const Curve& motionCurve, const Curve& zoomCurve) {
  constexpr float kLongDistance = 150;
  const float distance = DistanceTo(director, groundPos);
  // Beyond 150 units the caller's duration and curves are ignored. Exactly 150 still uses them.
  if (distance > kLongDistance) return MoveToPosUpAndDown(director, groundPos, distance);
  director.MoveTo(groundPos, director.CurrentZoom(), duration, motionCurve, zoomCurve);
}

void WorldCameraUtils::CenterForSearch(GroundCameraDirector& director, HexPos hex, int searchRadius) {
  const Vector3 groundPos = HexGrid::HexToWorld(hex);
  if (searchRadius >= 2) return MoveToPosZoomOut(director, groundPos);
  MoveToPosUpAndDown(director, groundPos, DistanceTo(director, groundPos));
}

void WorldCameraUtils::MoveToPosZoomOut(GroundCameraDirector& director, const Vector3& groundPos) {
  const CurveManager& curves = CurveManager::Instance();
  director.MoveTo(groundPos, 1, SecondsFor(DistanceTo(director, groundPos)), curves.AutoPanMotionCurve,
                  curves.ZoomOutFromTarget);
}

void WorldCameraUtils::MoveToPosUpAndDown(GroundCameraDirector& director, const Vector3& groundPos, float distance) {
  constexpr float kFullRiseDistance = 50;
  const CurveManager& curves = CurveManager::Instance();
  // The rise grows up to 50 units of distance, so 25 units give half of the maximum bonus. The max
  // below keeps a camera that is already zoomed out further from coming down.
  const float rise = director.GetMaxBonusPercent() * engine::Clamp01(distance / kFullRiseDistance);
  director.MoveTo({groundPos.x, 0, groundPos.z}, std::max(director.CurrentZoom(), rise), SecondsFor(distance),
                  curves.AutoPanMotionCurve, curves.UpAndDownCurve);
}
