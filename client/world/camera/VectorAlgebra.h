#pragma once

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

// The templates work for Vector2 and Vector3.
struct VectorAlgebra {
  template <class Vector>
  static Vector Subtract(const Vector& a, const Vector& b) {
    return a - b;
  }
  template <class Vector>
  static Vector Scale(float f, const Vector& a) {
    return a * f;
  }
  template <class Vector>
  static float Dot(const Vector& a, const Vector& b) {
    return glm::dot(a, b);
  }
  template <class Vector>
  static Vector Projection(const Vector& a, const Vector& b) {  // the part of `a` along `b`
    return b * (Dot(a, b) / Dot(b, b));
  }
  template <class Vector>
  static Vector Rejection(const Vector& a, const Vector& b) {  // the part of `a` perpendicular to `b`
    return a - Projection(a, b);
  }

  // Returns the point nearest to `pt` on the infinite line through p0 and p1.
  static engine::Vector2 Projection(engine::Vector2 pt, engine::Vector2 p0, engine::Vector2 p1) {
    return p0 + Projection(pt - p0, p1 - p0);
  }
  // Returns the angle at p1, in radians.
  static float AngleBetweenPoints(engine::Vector2 p0, engine::Vector2 p1, engine::Vector2 p2) {
    return AngleBetweenVectors(p1 - p0, p1 - p2);
  }
  static float AngleBetweenVectors(engine::Vector2 a, engine::Vector2 b) {  // 0 to pi; 0 if a vector has no length
    const float lengths = glm::length(a) * glm::length(b);
    return lengths > 0 ? std::acos(std::clamp(Dot(a, b) / lengths, -1.f, 1.f)) : 0;
  }
};
