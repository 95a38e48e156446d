#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/rules/data/Table.h"
#include "client/session/ZindleCommand.h"

// The player's commands for the boats that trade with their base. The building determines whether these are the boats
// of the trading post, or the boat that brings orders to the scholars. As with other commands for the home base, each
// looks up, checks and pays before it changes anything. The server can compare its own results with the fields that
// ExecuteClient sets.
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

// Delivers an order. Missing items are paid for with "hc". After the last order the boat leaves.
struct BuyOrder : CaravanCommand {
  struct BuyResult {
    Table<std::int32_t> AdditionalItems;  // the rewards, by id
    std::string Gacha;                    // the gacha box that the boat leaves behind
    bool Success = false, Complete = false;

    static void describe(auto& type) {
      Fields<&BuyResult::AdditionalItems, &BuyResult::Gacha, &BuyResult::Success, &BuyResult::Complete>(type);
    }
  };

  std::int32_t orderIndex = 0;
  BuyResult result;  // set once the command has taken effect here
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

struct RushCaravan : CaravanCommand {  // brings the boat back immediately, for "hc"
  std::int64_t debugFinalSeed = 0;
  std::int32_t rushCost = 0;

  using CaravanCommand::CaravanCommand;
  bool ExecuteClient() override;
  static void describe(auto& type) {
    CaravanCommand::describe(type);
    Fields<&RushCaravan::debugFinalSeed, &RushCaravan::rushCost>(type);
  }
};

struct TrashCaravan : CaravanCommand {  // sends the boat away; it returns with other orders
  using CaravanCommand::CaravanCommand;
  bool ExecuteClient() override;
};

struct DebugReduceTimeout : CaravanCommand {  // for developers: halves the time until the boat returns
  using CaravanCommand::CaravanCommand;
  bool ExecuteClient() override;
};

}  // namespace Zindle::TradingPost
