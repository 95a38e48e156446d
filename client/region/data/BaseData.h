#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/economy/TradingPostData.h"
#include "client/region/data/BuildingData.h"

// A base of the player's.
struct BaseData {
  std::vector<std::shared_ptr<BuildingData>> buildingData;  // in the backend's order
  std::optional<TradingPostData> tradingPostData;
  std::optional<TradingPostData> techOrdersData;
  std::string baseId;
  std::int64_t uid = 0;
  std::string gateArmyId;  // who defends its gate
  std::string gateCommanderId;

  static void describe(auto& type) {
    type.field("buildingData", &BaseData::buildingData);
    type.field("tradingPostData", &BaseData::tradingPostData);
    type.field("techOrdersData", &BaseData::techOrdersData);
    type.field("baseId", &BaseData::baseId);
    type.field("uid", &BaseData::uid);
    type.field("gateArmyId", &BaseData::gateArmyId);
    type.field("gateCommanderId", &BaseData::gateCommanderId);
  }
};
