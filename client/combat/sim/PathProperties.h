#pragma once

#include <cstdint>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

struct PathFlagUtils {
  // Returns the path flags of a cell that was painted in this color; 0 if the color has no meaning.
  static std::int32_t ColorToPathFlag(const engine::Color& color);
};

// Defines which units can walk, swim or fly on a piece of a battlefield. Grids are generated from it.
class PathProperties : public engine::Component {
 public:
  std::vector<SimBridge::ePathFlags> m_PathFlags = {SimBridge::kGF_Ground};

  static std::int32_t ToBitField(const std::vector<SimBridge::ePathFlags>& flags);  // one bit per flag
  std::int32_t GetPathFlagField() const { return ToBitField(m_PathFlags); }
  static engine::Color PathFlagToColor(std::int32_t flagField);  // for visualization; the color of the lowest bit

  static void describe(auto& type) { Fields<&PathProperties::m_PathFlags>(type); }
};
