#pragma once

#include <memory>

#include "client/army/select/TargetInfo.h"
#include "client/session/FeatureKillManager.h"

// How long a rally waits for others. There are none yet.
struct RallyTimeSelectPopup {
  static void Open(const std::shared_ptr<const ArmySelect::TargetInfo>& /*targetInfo*/) {
    FeatureKillManager::DisabledUI();
  }
};
