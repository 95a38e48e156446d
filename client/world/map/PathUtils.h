#pragma once

#include "client/rules/world/EntityData.h"
#include "engine/core/Math.h"

namespace WorldShared {
class ContinentContext;
}

// Where what marches over the map is drawn.
struct PathUtils {
  static constexpr float kElevationStateTimeout = 5;  // after so many seconds out of sight its height is forgotten
  static constexpr float kMinHeight = 0;
  static constexpr float kMaxHeight = 30;  // over mountains
  static constexpr float kSpeedDampingDist = 5;
  static constexpr float kMaxAscendSpeed = 30;
  static constexpr float kMaxDescendSpeed = 30;
  static constexpr float kAscendAccel = 20;
  static constexpr float kDescendAccel = 10;
  static constexpr float kLookaheadScaler = 3;  // in half widths of a hex
  static constexpr int kLookAheadSteps = 4;

  // On the line of its march, and higher where mountains lie ahead. The height changes once a frame, whoever asks.
  static engine::Vector3 CalcCurrentWorldPosition(const WorldShared::ContinentContext& context,
                                                  const WorldShared::EntityData& entity);
  static void OnWorldTransitionOut();  // the map closes
};
