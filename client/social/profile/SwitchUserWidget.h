#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

struct AccountSelectData;

// Offers the player's account on the other side, or to begin there.
struct SwitchUserWidget {
  static constexpr const char* defaultTehlaniCommander = "Bundles/UITextures/rdl_tl_warrior_03_01";
  static constexpr const char* defaultKovantCommander = "Bundles/UITextures/rdl_kovant_military_02_01";

  // Fills a copy of UI/SharedComponents/SwitchUser. `account` is null where there is none yet.
  static void Populate(engine::SceneObject& widget, const std::string& faction, const AccountSelectData* account);
  // The game begins anew with the account on that side, or with a new one. Else `onFailed` hears why not.
  static void CreateNewUser(const std::string& faction, const Hux::Action<const std::string&>& onFailed);
};
