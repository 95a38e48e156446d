#pragma once

#include "client/session/FeatureKillManager.h"

enum class StoreTab { Offers, DailyDeals, Recruits, Items, HonorStore, AllianceStore, Campaign, Currency };

// Where the player buys.
struct StoreWindow {
  static void Open(bool /*debugMode*/, StoreTab /*defaultTab*/) { FeatureKillManager::DisabledUI(); }
};
