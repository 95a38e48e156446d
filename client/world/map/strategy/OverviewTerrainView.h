#pragma once

#include "client/rules/data/HexPos.h"
#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/ContinentFacade.h"
#include "engine/core/Math.h"

// The picture of a whole continent: where what is shown on it lies.
struct OverviewTerrainView {
  // In a square picture of that width, seen from its middle; in front of it.
  static engine::Vector3 ViewPosition(const WorldShared::ContinentContext& context, HexPos hex, float width) {
    const auto share = [](std::int32_t place, std::int32_t all) {
      return static_cast<float>(place) / static_cast<float>(all) - 0.5f;
    };
    const auto& continent = context.continent();
    return {share(hex.q, continent.Width()) * width, share(hex.r, continent.Height()) * width, -10};
  }
};
