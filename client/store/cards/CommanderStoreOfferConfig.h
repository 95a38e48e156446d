#pragma once

#include <cstdint>
#include <string>

#include "client/core/data/Dot.h"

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

  CommanderStoreOfferConfig() = default;
  // Missing and mismatched values keep their defaults.
  explicit CommanderStoreOfferConfig(const engine::Json& table) {
    using Hux::Dot;
    if (!table.IsTable()) return;
    id = Dot::String("id", table);
    gachaBox = Dot::String("gachaBox", table);
    faction = Dot::String("faction", table);
    title = Dot::String("title", table);
    description = Dot::String("description", table);
    spriteName = Dot::String("spriteName", table);
    minLevel = Dot::Integer("minLevel", table);
    maxLevel = Dot::Integer("maxLevel", table);
    storeCardStyle = Dot::String("storeCardStyle", table);
    gachaBoxSize = Dot::String("gachaBoxSize", table);
    displayPrio = Dot::Integer("displayPrio", table);
    visibleFrom = Dot::Integer("visibleFrom", table, -1);
    visibleTo = Dot::Integer("visibleTo", table, -1);
  }
};
