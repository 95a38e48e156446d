#pragma once

#include <cstdint>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

struct PathFlagUtils {
  // As grids are painted: who may be on a cell of that color. 0: nobody paints with it.
  static std::int32_t ColorToPathFlag(const engine::Color& color);
};

// Says of a piece of a battlefield who can walk, swim or fly there. Grids are made of it.
class PathProperties : public engine::Component {
 public:
  std::vector<SimBridge::ePathFlags> m_PathFlags = {SimBridge::kGF_Ground};

  static std::int32_t FieldOf(const std::vector<SimBridge::ePathFlags>& flags);  // a bit for each
  std::int32_t GetPathFlagField() const { return FieldOf(m_PathFlags); }
  static engine::Color PathFlagToColor(std::int32_t flagField);  // for who looks into a grid: that of the lowest bit

  static void describe(auto& type) { Fields<&PathProperties::m_PathFlags>(type); }
};
