#pragma once

#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/goods/RedeemerItem.h"

// Converts rewards and costs between RedeemerObject, the game's type, and RedeemerItem, the type of the backend's
// services.
struct ClientRedeemerUtils {
  using Items = std::vector<Hux::Zentro::RedeemerItem>;
  using Objects = std::vector<RedeemerObject>;

  static Hux::Zentro::RedeemerItem ToRedeemerItem(const RedeemerObject& redeemer);
  static RedeemerObject ToRedeemerObject(const Hux::Zentro::RedeemerItem& item);
  static Items ToRedeemerItems(const Objects& redeemers);
  static Objects ToRedeemerObjects(const Items& items);
  // Return only what can be shown to the player.
  static Objects ToDisplayableList(const Objects& redeemers);
  static Items ToDisplayableList(const Items& items);
};
