#pragma once

#include <cstddef>
#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

struct AccountSelectData;

// Offers to switch to the player's account in the other faction, or to create one there. `widget` is a copy of
// UI/SharedComponents/SwitchUser, `faction` the other faction.
struct SwitchUserWidget {
  static constexpr const char* defaultTehlaniCommander = "Bundles/UITextures/rdl_tl_warrior_03_01";
  static constexpr const char* defaultKovantCommander = "Bundles/UITextures/rdl_kovant_military_02_01";

  // Fills the widget. `account` is null if the player has none in that faction yet.
  static void Populate(engine::SceneObject& widget, const std::string& faction, const AccountSelectData* account);
  // Restarts the game with the account in that faction, and creates it if necessary. After a failure, `onFailed` gets
  // the error.
  static void CreateNewUser(const std::string& faction, const Hux::Action<const std::string&>& onFailed = {});

  // ---- Parts of Populate. `onPressed` gets the faction.
  using OnPressed = Hux::Action<const std::string&>;
  static void Init(engine::SceneObject& widget, std::size_t accountCount);  // shows one of the two forms below
  // Fills the form without an account, in which the whole widget is a button.
  static void PopulateAsSlotB(engine::SceneObject& widget, const std::string& faction, const OnPressed& onPressed);
  // Fills the form with an account. `commander` is the path of a picture.
  static void PopulateAsSlotB(engine::SceneObject& widget, const AccountSelectData& account,
                              const std::string& commander, const std::string& faction, const OnPressed& onPressed);
  static void AddHeader(engine::SceneObject& widget, const std::string& faction);
  static void AddButton(engine::SceneObject& widget, const std::string& faction, const OnPressed& onPressed);
  // Shows that the widget is busy. Does nothing if it already is.
  static void OnPress(engine::SceneObject& widget, const std::string& faction, const OnPressed& onPressed);
};
