#pragma once

#include <algorithm>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

struct CameraUtils {
  static engine::Camera* UICamera();  // the camera that draws the user interface; null if there is none

  static void CopyTransformWorld(const engine::SceneObject& source, engine::SceneObject& destination);

  // Finds the point of the ground that is visible at a point of the screen, with y set to 0. Returns false and the
  // origin if there is none, as in the sky.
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

  // Maps `perc`, from 0 to 1, to a value from 0 to `pen` that grows more and more slowly.
  static float ReducePercent(float pen, float perc) { return perc * (1 - 0.5f * perc) * pen * 2; }
  static float GetPercentFromPenAndReducedPercent(float pen, float reducedPerc);  // the inverse of ReducePercent
};
