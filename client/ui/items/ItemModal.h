#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "engine/core/Value.h"

// Explains one thing that the player can own, and leads to where he gets it.
struct ItemModal {
  struct InitInfo {
    engine::Value data;  // such as a const DisplayableGood*
    Hux::Action<const engine::Value&> cb = {};
    std::string iconOverride = {}, costIcon = {}, costVal = {};
    bool canPurchase = false;
    bool requesting = false;  // of the alliance
    int requiredAmount = -1;  // -1: what is missing cannot be bought from here
    bool handleFind = false;
    bool hideCta = false, hideIcon = false;
  };

  static void Open(const InitInfo& /*info*/) {
    if (FeatureBlockerManager::Instance().IsElementEnabled(GameElement::ITEM_MODAL)) FeatureKillManager::DisabledUI();
  }
};
