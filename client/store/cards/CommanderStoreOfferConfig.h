#pragma once

#include <cstdint>
#include <string>

// How a chest with commanders is sold in the store: to whom, when, and on which card.
struct CommanderStoreOfferConfig {
  std::string id;
  std::string gachaBox;  // name of the chest
  std::string faction;   // only players of this faction can buy the chest
  std::string title, description, spriteName;
  std::int32_t minLevel = 0, maxLevel = 0;        // levels of the player's stronghold; below 1: any
  std::string storeCardStyle;                     // one of StoreCardBase::Style
  std::string gachaBoxSize;                       // one of GachaModal::BoxSize
  std::int32_t displayPrio = 0;                   // the lowest comes first
  std::int32_t visibleFrom = -1, visibleTo = -1;  // seconds since 1970; below 1: at any time

  static void describe(auto& type) {
    Fields<&CommanderStoreOfferConfig::id, &CommanderStoreOfferConfig::gachaBox, &CommanderStoreOfferConfig::faction,
           &CommanderStoreOfferConfig::title, &CommanderStoreOfferConfig::description,
           &CommanderStoreOfferConfig::spriteName, &CommanderStoreOfferConfig::minLevel,
           &CommanderStoreOfferConfig::maxLevel, &CommanderStoreOfferConfig::storeCardStyle,
           &CommanderStoreOfferConfig::gachaBoxSize, &CommanderStoreOfferConfig::displayPrio,
           &CommanderStoreOfferConfig::visibleFrom, &CommanderStoreOfferConfig::visibleTo>(type);
  }
};
