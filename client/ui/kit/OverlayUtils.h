#pragma once

#include <cstdint>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// Parts that several overlays on the world map share.
struct OverlayUtils {
  // Shows an alliance's name and badge once loaded. Hides both if the alliance does not exist or `allianceId` is 0.
  static void SetupAlliance(std::int64_t allianceId, toolkit::Label& nameLabel, toolkit::Widget& icon);
  // Shows the score as "+7", "-7", or "-" for 0.
  static void SetSacredSiteScore(engine::SceneObject& scoreObject, std::int32_t score, std::string_view title);
};
