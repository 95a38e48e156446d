#pragma once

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

// The boats that trade with this player's base, by the rules that the server follows too. Main thread.
struct TradingPostUtils {
  static bool IsTechTree(std::string_view buildingConfigId);  // its boats trade for research
  // The record that a building keeps in its base; null before its first boat has come.
  static const TradingPostData* GetTradingPostData(const BaseData& base, std::string_view buildingConfigId);
  static std::optional<TradingPostData>& PostOf(BaseData& base, std::string_view buildingConfigId);
  static void AddCaravans(BaseData& base, const BuildingData& building);  // those that its level brings

  // ---- A boat
  static std::int64_t RemainingTime(const TradingPostCaravanData& caravan);  // seconds; below 0 once it is back
  static bool IsTimingDown(const TradingPostCaravanData& caravan);           // it is away
  static std::int32_t GetNumCompletedOrders(const TradingPostCaravanData& caravan);
  static std::string_view GetGachaForData(const TradingPostCaravanData& caravan);  // its box of chance, if it has one
  static std::optional<TradingPostCaravansUnlocks> GetUnlockForData(const BuildingConfig& building,
                                                                    const TradingPostCaravanData& caravan);
  // Who sends it. A boat that nobody knows comes from the first clan of the player's side; null without one.
  static const ClanConfig* GetClan(const BuildingConfig& building, const TradingPostCaravanData& caravan);

  // ---- An order. `allowBuying`: what is missing can be paid in "hc". Indices that are out of range throw.
  static bool CanBuyOrder(const TradingPostOrderData& order, bool allowBuying);
  static bool CanBuyOrder(const TradingPostData& post, std::int32_t caravan, std::int32_t order, bool allowBuying);

  // ---- Values: of goods in "hc", and what the player has for that
  static std::int32_t CalculateHCValue(const TradingPostOrderData& order);
  static std::int32_t CalculateHCValue(const TradingPostCaravanData& caravan);
  static std::int32_t CalculateXPValue(std::int32_t hcValue, const BuildingConfig& building);
  static std::int32_t CalculateValue(std::int32_t hcValue, std::string_view rewardId, const BuildingConfig& building);

  // ---- Levels
  // "2" for "boat_a_level2".
  static std::string GetBoatLevel(std::string_view boatId) {
    constexpr std::string_view kMark = "_level";
    const std::size_t mark = boatId.find(kMark);
    return std::string(mark == std::string_view::npos ? "1" : boatId.substr(mark + kMark.size()));
  }
  static std::vector<std::int32_t> GetBoatUnlockLevels();  // of the trading post, for the first boat, the second ...
};
