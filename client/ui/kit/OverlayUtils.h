#pragma once

#include <cstdint>
#include <string_view>

#include "engine/scene/SceneObject.h"

// Parts that several signs over the world map share.
struct OverlayUtils {
  // "+7", "-7", or "-" for 0.
  static void SetSacredSiteScore(engine::SceneObject& scoreObject, std::int32_t score, std::string_view title);
};
