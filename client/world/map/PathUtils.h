#pragma once

#include "client/rules/world/EntityData.h"
#include "engine/core/Math.h"

namespace WorldShared {
class ContinentContext;
}

// Computes where marching armies are drawn on the map.
struct PathUtils {
  static constexpr float kElevationStateTimeout = 5;  // seconds out of sight after which the height is forgotten
  static constexpr float kMinHeight = 0;
  static constexpr float kMaxHeight = 30;  // over mountains
  static constexpr float kSpeedDampingDist = 5;
  static constexpr float kMaxAscendSpeed = 30;
  static constexpr float kMaxDescendSpeed = 30;
  static constexpr float kAscendAccel = 20;
  static constexpr float kDescendAccel = 10;
  static constexpr float kLookaheadScaler = 3;  // how far ahead mountains count, in half widths of a hex
  static constexpr int kLookAheadSteps = 4;

  // Returns the position on the line of the march, raised when there are mountains ahead. The height changes once per
  // frame, no matter how many callers ask.
  static engine::Vector3 CalcCurrentWorldPosition(const WorldShared::ContinentContext& context,
                                                  const WorldShared::EntityData& entity);
  static void OnWorldTransitionOut();  // called when the map closes
};
