#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/session/ZindleCommand.h"

// The player's commands for their workshops. Like the commands for the home base, each looks up, checks and pays before
// it changes anything. With `buyMissingIngredients` or `needsBuy`, missing items are paid for with "hc". `craftId` is
// the id of a recipe.
namespace Zindle::Crafting {

struct CollectBuildingCrafts : ZindleCommand {  // collects everything that is ready, possibly nothing
  std::string baseId, entityId;

  CollectBuildingCrafts(std::string baseId, std::string entityId)
      : baseId(std::move(baseId)), entityId(std::move(entityId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&CollectBuildingCrafts::baseId, &CollectBuildingCrafts::entityId>(type); }
};

struct CollectCraft : ZindleCommand {
  std::string craftId, baseId, entityId;

  CollectCraft(std::string craftId, std::string baseId, std::string entityId)
      : craftId(std::move(craftId)), baseId(std::move(baseId)), entityId(std::move(entityId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&CollectCraft::craftId, &CollectCraft::baseId, &CollectCraft::entityId>(type);
  }
};

struct Debug_FinishAllCrafts : ZindleCommand {  // for developers: takes effect only on the server
  bool ExecuteClient() override { return true; }
};

struct RushCraft : ZindleCommand {  // finishes and collects all orders of a queue
  std::string craftId, baseId, entityId;
  std::int32_t hcCost = 0, timeLeft = 0;  // `timeLeft` in seconds

  RushCraft(std::string craftId, std::string baseId, std::string entityId)
      : craftId(std::move(craftId)), baseId(std::move(baseId)), entityId(std::move(entityId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&RushCraft::craftId, &RushCraft::baseId, &RushCraft::entityId, &RushCraft::hcCost, &RushCraft::timeLeft>(
        type);
  }
};

struct StartCraft : ZindleCommand {
  std::string craftId, baseId, entityId;
  std::int32_t amount = 0;
  bool buyMissingIngredients = false;

  StartCraft(std::string craftId, std::string baseId, std::string entityId, std::int32_t amount,
             bool buyMissingIngredients)
      : craftId(std::move(craftId)),
        baseId(std::move(baseId)),
        entityId(std::move(entityId)),
        amount(amount),
        buyMissingIngredients(buyMissingIngredients) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&StartCraft::craftId, &StartCraft::baseId, &StartCraft::entityId, &StartCraft::amount,
           &StartCraft::buyMissingIngredients>(type);
  }
};

struct UseItemOnCraft : ZindleCommand {  // uses an item that skips time, and collects the orders that this finishes
  std::string craftId, entityId, baseId, itemId;
  bool needsBuy = false;

  UseItemOnCraft(std::string craftId, std::string itemId, std::string baseId, std::string entityId, bool needsBuy)
      : craftId(std::move(craftId)),
        entityId(std::move(entityId)),
        baseId(std::move(baseId)),
        itemId(std::move(itemId)),
        needsBuy(needsBuy) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UseItemOnCraft::craftId, &UseItemOnCraft::entityId, &UseItemOnCraft::baseId, &UseItemOnCraft::itemId,
           &UseItemOnCraft::needsBuy>(type);
  }
};

}  // namespace Zindle::Crafting
