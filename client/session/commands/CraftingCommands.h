#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/session/ZindleCommand.h"

// What the player has his workshops do. As in his home base, each looks up, checks and pays before it changes anything;
// `buyMissingIngredients` and `needsBuy`: what is missing is paid in "hc". A craft's id is that of its recipe.
namespace Zindle::Crafting {

struct CollectBuildingCrafts : ZindleCommand {  // all that is ready there, which may be nothing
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

struct Debug_FinishAllCrafts : ZindleCommand {  // for developers: only the server does something
  bool ExecuteClient() override { return true; }
};

struct RushCraft : ZindleCommand {  // finishes all orders of a queue, which are his at once
  std::string craftId, baseId, entityId;
  std::int32_t hcCost = 0, timeLeft = 0;  // in seconds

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

struct UseItemOnCraft : ZindleCommand {  // an item that skips time; what that finishes is his at once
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
