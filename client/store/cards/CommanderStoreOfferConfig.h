#pragma once

#include <cstdint>
#include <string>

// How a chest with commanders is sold in the store: to whom, when, and on which card.
struct CommanderStoreOfferConfig {
  std::string id;
  std::string gachaBox;  // the chest, by its name
  std::string faction;   // that it is for
  std::string title, description, spriteName;
  std::int32_t minLevel = 0, maxLevel = 0;            // of the player; below 1: any
  std::string storeCardStyle;                         // of StoreCardBase
  std::string gachaBoxSize;                           // of GachaModal
  std::int32_t displayPrio = 0;                       // the lowest comes first
  std::int32_t visibleFrom = -1, visibleTo = -1;      // seconds since 1970; below 1: at any time

  static void describe(auto& type) {
    Fields<&CommanderStoreOfferConfig::id, &CommanderStoreOfferConfig::gachaBox, &CommanderStoreOfferConfig::faction,
           &CommanderStoreOfferConfig::title, &CommanderStoreOfferConfig::description,
           &CommanderStoreOfferConfig::spriteName, &CommanderStoreOfferConfig::minLevel,
           &CommanderStoreOfferConfig::maxLevel, &CommanderStoreOfferConfig::storeCardStyle,
           &CommanderStoreOfferConfig::gachaBoxSize, &CommanderStoreOfferConfig::displayPrio,
           &CommanderStoreOfferConfig::visibleFrom, &CommanderStoreOfferConfig::visibleTo>(type);
  }
};
