#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CraftRows.h"
#include "client/rules/economy/TradingPostData.h"

struct BaseData;
struct BuildingConfig;
struct BuildingData;
struct ClanConfig;

// The boats that trade with the player's base. The server applies the same rules. Main thread.
struct TradingPostUtils {
  static bool IsTechTree(std::string_view buildingConfigId);  // whether the scholars' orders come to this building
  // Returns the building's trading record in its base; null before its first boat has arrived.
  static const TradingPostData* GetTradingPostData(const BaseData& base, std::string_view buildingConfigId);
  static std::optional<TradingPostData>& PostOf(BaseData& base, std::string_view buildingConfigId);
  static void AddCaravans(BaseData& base, const BuildingData& building);  // adds boats unlocked by the building's level

  // ---- A boat
  static std::int64_t RemainingTime(const TradingPostCaravanData& caravan);  // seconds; below 0 once it is back
  static bool IsTimingDown(const TradingPostCaravanData& caravan);           // true while the boat is away
  static std::int32_t GetNumCompletedOrders(const TradingPostCaravanData& caravan);
  static std::string_view GetGachaForData(const TradingPostCaravanData& caravan);  // gacha box; empty if it has none
  static std::optional<TradingPostCaravansUnlocks> GetUnlockForData(const BuildingConfig& building,
                                                                    const TradingPostCaravanData& caravan);
  // Returns the clan that sends the boat. For an unknown boat, returns the first clan of the player's faction, or null
  // if it has none.
  static const ClanConfig* GetClan(const BuildingConfig& building, const TradingPostCaravanData& caravan);

  // ---- Orders
  // Whether the player can deliver the order. `allowBuying`: missing goods can be paid for in "hc".
  static bool CanBuyOrder(const TradingPostOrderData& order, bool allowBuying);
  // Whether the player can deliver the order with these indices. Throws if an index is out of range.
  static bool CanBuyOrder(const TradingPostData& post, std::int32_t caravan, std::int32_t order, bool allowBuying);
  // Returns the index of the order whose value is closest to `hcValue`; 0 for a boat without orders.
  static std::int32_t getOrderWithClosestValue(const TradingPostCaravanData& caravan, std::int32_t hcValue);

  // ---- Values of goods in "hc", and rewards for them
  static std::int32_t CalculateHCValue(const TradingPostOrderData& order);
  static std::int32_t CalculateHCValue(const TradingPostCaravanData& caravan);
  // Returns the XP for goods worth `hcValue`.
  static std::int32_t CalculateXPValue(std::int32_t hcValue, const BuildingConfig& building);
  // Return the amount of "sc" and "tp" for goods worth `hcValue`, without buffs.
  static std::int32_t CalculateSCValue(std::int32_t hcValue);
  static std::int32_t CalculateTPValue(std::int32_t hcValue);
  // Returns the amount of `rewardId` for goods worth `hcValue`.
  static std::int32_t CalculateValue(std::int32_t hcValue, std::string_view rewardId, const BuildingConfig& building);

  // ---- Levels
  // Returns "2" for "boat_a_level2", and "1" for an ID without a level.
  static std::string GetBoatLevel(std::string_view boatId) {
    constexpr std::string_view kMark = "_level";
    const std::size_t mark = boatId.find(kMark);
    return std::string(mark == std::string_view::npos ? "1" : boatId.substr(mark + kMark.size()));
  }
  static std::vector<std::int32_t> GetBoatUnlockLevels();  // post levels that unlock the first boat, the second ...
};
