#pragma once

#include <memory>
#include <string_view>

#include "client/army/select/TargetInfo.h"
#include "client/session/FeatureKillManager.h"

// Where the player puts the decks of a commander together.
struct ArmyLoadoutUI {
  static void Open(std::string_view /*commanderId*/, const std::shared_ptr<const ArmySelect::TargetInfo>& /*target*/) {
    FeatureKillManager::DisabledUI();
  }
};
