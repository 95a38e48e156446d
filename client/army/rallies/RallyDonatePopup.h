#pragma once

#include "client/rules/data/HexPos.h"
#include "client/session/FeatureKillManager.h"

// What the player gives to a control point of his alliance.
struct RallyDonatePopup {
  static void Open(HexPos /*pos*/) { FeatureKillManager::DisabledUI(); }
};
