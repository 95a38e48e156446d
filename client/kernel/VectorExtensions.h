/*
 * Copies vectors between the engine's type and Vec3 component by component, without changing axes
 * or units, and logs vectors under a label.
 */
#pragma once

#include <string_view>

#include "client/kernel/Vec3.h"
#include "engine/core/Math.h"

struct Vector3Extensions {
  static void LogValue(const engine::Vector3& v, std::string_view label);
  static Vec3 ToBridgeVec3(const engine::Vector3& v) { return {v.x, v.y, v.z}; }
  static engine::Vector3 FromBridgeVec3(const Vec3& v) { return {v.x, v.y, v.z}; }
};

struct Vector4Extensions {
  static void LogValue(const engine::Vector4& v, std::string_view label);
};
