#pragma once

#include <algorithm>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

struct CameraUtils {
  static engine::Camera* UICamera();  // that sees the screens; null without them

  static void CopyTransformWorld(const engine::SceneObject& source, engine::SceneObject& destination);

  // Where what is seen at a point of the screen lies on the ground: y is 0. False, and the origin, when it lies nowhere
  // there, as in the sky.
  static bool ScreenToPlanePosition(const engine::Camera& camera, engine::Vector2 screenPos, const engine::Plane& plane,
                                    engine::Vector3& planePos);
  static bool RayToPlanePosition(const engine::Ray& ray, const engine::Plane& plane, engine::Vector3& planePos);

  template <class T>
  static T LerpNoCap(const T& a, const T& b, float t) {
    return a + (b - a) * t;
  }
  template <class T>
  static T LerpMinCap(const T& a, const T& b, float t) {
    return LerpNoCap(a, b, std::max(t, 0.f));
  }
  template <class T>
  static T LerpMaxCap(const T& a, const T& b, float t) {
    return LerpNoCap(a, b, std::min(t, 1.f));
  }

  // What is left of `perc`, 0 to 1, under a pull that grows with it: `pen` at most. And the way back.
  static float ReducePercent(float pen, float perc) { return perc * (1 - 0.5f * perc) * pen * 2; }
  static float GetPercentFromPenAndReducedPercent(float pen, float reducedPerc);
};
