/*
 * Helpers for engine quaternions and matrices, including the conversion to and from the
 * quaternions in simulation records.
 */
#pragma once

#include <string_view>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Math.h"

struct QuaternionExtensions {
  static float GetMagnitudeSq(const engine::Quaternion& q) { return glm::dot(q, q); }
  static float GetMagnitude(const engine::Quaternion& q) { return glm::length(q); }
  static engine::Quaternion Normalized(const engine::Quaternion& q);  // returns a zero quaternion unchanged
  static engine::Quaternion FromMatrix(const engine::Matrix& m);      // ignores the scale of the matrix
  // The two types order their components differently: the engine's constructor takes w first, the
  // simulation's type has it last. No rotation is {1, 0, 0, 0} here and {0, 0, 0, 1} there.
  static WylCombatSim::Quat ToBridgeQuat(const engine::Quaternion& q) { return {q.x, q.y, q.z, q.w}; }
  static engine::Quaternion FromBridgeQuat(const WylCombatSim::Quat& q) { return {q.w, q.x, q.y, q.z}; }
  static void LogValue(const engine::Quaternion& q, std::string_view label);
};

struct Matrix44Extensions {
  static void LogValue(const engine::Matrix& m, std::string_view label);
};
