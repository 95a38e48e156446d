#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/region/data/BuildingData.h"
#include "client/rules/economy/TradingPostData.h"

// One of the player's bases.
struct BaseData {
  std::vector<std::shared_ptr<BuildingData>> buildingData;  // in the backend's order
  std::optional<TradingPostData> tradingPostData;
  std::optional<TradingPostData> techOrdersData;
  std::string baseId;
  std::int64_t uid = 0;
  std::string gateArmyId;  // the army that defends the gate
  std::string gateCommanderId;

  BaseData() = default;
  BaseData(std::int64_t uid, std::string baseId) : baseId(std::move(baseId)), uid(uid) {}

  std::shared_ptr<BuildingData> BuildingDataForEntityId(std::string_view entityId) const;      // or null
  std::shared_ptr<BuildingData> GetBuildingDataByType(std::string_view buildingType) const;    // the first, or null
  std::shared_ptr<BuildingData> GetBuildingDataByClass(std::string_view buildingClass) const;  // the first, or null
  // Returns null if the building harvests nothing.
  RegionHarvestData* GetRegionHarvestDataForId(std::string_view entityId) const;

  void OnRead() { std::erase(buildingData, nullptr); }
  static void describe(auto& type) {
    Fields<&BaseData::buildingData, &BaseData::tradingPostData, &BaseData::techOrdersData, &BaseData::baseId,
           &BaseData::uid, &BaseData::gateArmyId, &BaseData::gateCommanderId>(type);
  }
};
