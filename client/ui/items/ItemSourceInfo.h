#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

struct LocationInfo;

// Where the player can get something.
struct ItemSourceInfo {
  enum class ItemSourceType {
    Challenge,
    Event,
    Combat,
    Gather,
    Craft,
    Order,
    WorldHarvest,
    Gacha,
    Commander,
    Upgrade,
    FindBuilding,
    OpenUI,
    OpenUIStack,
    Location,
    WorldLookAt,
    AdvanceTeleport,
    Unit,
    Giver,
    AvE,
    None
  };

  ItemSourceInfo(std::string item, ItemSourceType sourceType) : sourceType(sourceType), item(std::move(item)) {}
  ItemSourceInfo(std::string item, std::string_view sourceType)
      : ItemSourceInfo(std::move(item), GetSourceTypeFromString(sourceType)) {}
  static ItemSourceType GetSourceTypeFromString(std::string_view text);  // None if unknown

  ItemSourceType sourceType = ItemSourceType::None;
  std::shared_ptr<LocationInfo> location;  // a place that the player can be led to immediately, or null
  std::string item;
};
