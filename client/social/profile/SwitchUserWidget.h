#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

struct AccountSelectData;

// Offers to switch to the player's account in the other faction, or to create one there.
struct SwitchUserWidget {
  static constexpr const char* defaultTehlaniCommander = "Bundles/UITextures/rdl_tl_warrior_03_01";
  static constexpr const char* defaultKovantCommander = "Bundles/UITextures/rdl_kovant_military_02_01";

  // Fills a copy of UI/SharedComponents/SwitchUser. `account` is null where there is none yet.
  static void Populate(engine::SceneObject& widget, const std::string& faction, const AccountSelectData* account);
  // Restarts the game with the account in that faction, and creates it if necessary. After a failure, `onFailed` gets
  // the error.
  static void CreateNewUser(const std::string& faction, const Hux::Action<const std::string&>& onFailed);
};
