#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/rules/data/Table.h"
#include "client/session/ZindleCommand.h"

// What the player does with the boats that trade with his base: those of the trading post, or the one that brings
// orders to the scholars, as the building's row says. As in his home base, each looks up, checks and pays before it
// changes anything. What the server does not need it compares with its own.
namespace Zindle::TradingPost {

struct CaravanCommand : ZindleCommand {
  std::string baseId, buildingConfigId;
  std::int32_t caravanIndex = 0;

  CaravanCommand(std::string baseId, std::string buildingConfigId, std::int32_t caravanIndex)
      : baseId(std::move(baseId)), buildingConfigId(std::move(buildingConfigId)), caravanIndex(caravanIndex) {}
  static void describe(auto& type) {
    Fields<&CaravanCommand::baseId, &CaravanCommand::buildingConfigId, &CaravanCommand::caravanIndex>(type);
  }
};

// Delivers an order. What the player lacks of it he pays in "hc". With the last one the boat leaves.
struct BuyOrder : CaravanCommand {
  struct BuyResult {
    Table<std::int32_t> AdditionalItems;  // what he has for it, by its ids
    std::string Gacha;                    // the box of chance that the boat has left behind
    bool Success = false, Complete = false;

    static void describe(auto& type) {
      Fields<&BuyResult::AdditionalItems, &BuyResult::Gacha, &BuyResult::Success, &BuyResult::Complete>(type);
    }
  };

  std::int32_t orderIndex = 0;
  BuyResult result;  // once it has had its effect here
  std::string buffs;
  std::int64_t debugFinalSeed = 0;
  std::int32_t orderHCValue = 0, hcCost = 0, xp = 0, caravanHCValue = 0;

  BuyOrder(std::string baseId, std::string buildingConfigId, std::int32_t caravanIndex, std::int32_t orderIndex)
      : CaravanCommand(std::move(baseId), std::move(buildingConfigId), caravanIndex), orderIndex(orderIndex) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    CaravanCommand::describe(type);
    Fields<&BuyOrder::orderIndex, &BuyOrder::result, &BuyOrder::buffs, &BuyOrder::debugFinalSeed,
           &BuyOrder::orderHCValue, &BuyOrder::hcCost, &BuyOrder::xp, &BuyOrder::caravanHCValue>(type);
  }
};

struct RushCaravan : CaravanCommand {  // it is back at once, for "hc"
  std::int64_t debugFinalSeed = 0;
  std::int32_t rushCost = 0;

  using CaravanCommand::CaravanCommand;
  bool ExecuteClient() override;
  static void describe(auto& type) {
    CaravanCommand::describe(type);
    Fields<&RushCaravan::debugFinalSeed, &RushCaravan::rushCost>(type);
  }
};

struct TrashCaravan : CaravanCommand {  // it leaves, and comes back with other wishes
  using CaravanCommand::CaravanCommand;
  bool ExecuteClient() override;
};

struct DebugReduceTimeout : CaravanCommand {  // for developers: half of the time that it is away
  using CaravanCommand::CaravanCommand;
  bool ExecuteClient() override;
};

}  // namespace Zindle::TradingPost
