#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/session/ZindleCommand.h"

// The player's commands for things that don't belong to a base. Like the commands for the home base, each looks up,
// checks and pays before it changes anything. `needsBuy`: buys the item first, with "hc", the premium currency. The
// server decides whether to carry out the commands for developers.
namespace Zindle::Player {

// Puts a temporary item into a slot. Free slots must be filled before those that the player has bought.
struct ActivateBuffInSlot : ZindleCommand {
  std::string baseId, itemId;
  bool needsBuy = false, isHcSlot = false;
  std::int32_t slot = 0;

  ActivateBuffInSlot(std::string itemId, std::string baseId, bool needsBuy, std::int32_t slot, bool isHcSlot)
      : baseId(std::move(baseId)), itemId(std::move(itemId)), needsBuy(needsBuy), isHcSlot(isHcSlot), slot(slot) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&ActivateBuffInSlot::baseId, &ActivateBuffInSlot::itemId, &ActivateBuffInSlot::needsBuy,
           &ActivateBuffInSlot::isHcSlot, &ActivateBuffInSlot::slot>(type);
  }
};

struct BuyActiveBuffSlot : ZindleCommand {
  std::string baseId;
  std::int32_t slot = 0, cost = 0;

  BuyActiveBuffSlot(std::string baseId, std::int32_t slot, std::int32_t cost)
      : baseId(std::move(baseId)), slot(slot), cost(cost) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&BuyActiveBuffSlot::baseId, &BuyActiveBuffSlot::slot, &BuyActiveBuffSlot::cost>(type);
  }
};

// Buys an item for a player who has asked for it. The server delivers it.
struct BuyItemToDonate : ZindleCommand {
  engine::Json invitesData;  // the other player's request
  std::string itemId;

  using OnComplete = Hux::Action<const engine::Json&>;
  BuyItemToDonate(const std::string& inviteId, std::string itemId, OnComplete onComplete);
  bool ExecuteClient() override;
  void HandleResponse(const std::string& err, const engine::Json& data) override;
  static void describe(auto& type) { Fields<&BuyItemToDonate::invitesData, &BuyItemToDonate::itemId>(type); }

 private:
  const OnComplete m_onComplete;
};

struct BuyResource : ZindleCommand {
  std::string resourceId;
  std::int32_t expectedCost = 0;

  explicit BuyResource(std::string resourceId) : resourceId(std::move(resourceId)) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&BuyResource::resourceId, &BuyResource::expectedCost>(type); }
};

struct BuyShout : ZindleCommand {  // sends a message to everybody, for "hc"
  std::string message;
  engine::Json attributes;

  BuyShout(std::string message, engine::Json attributes)
      : message(std::move(message)), attributes(std::move(attributes)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&BuyShout::message, &BuyShout::attributes>(type); }
};

struct DoUnlock : ZindleCommand {
  std::string unlockId;
  bool buyMissingIngredients = false;

  DoUnlock(std::string unlockId, bool buyMissingIngredients)
      : unlockId(std::move(unlockId)), buyMissingIngredients(buyMissingIngredients) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&DoUnlock::unlockId, &DoUnlock::buyMissingIngredients>(type); }
};

struct RemoveBaseItem : ZindleCommand {
  std::string itemName;
  std::int32_t count = 0;

  RemoveBaseItem(std::string itemName, std::int32_t count) : itemName(std::move(itemName)), count(count) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&RemoveBaseItem::itemName, &RemoveBaseItem::count>(type); }
};

struct SetProfilePicture : ZindleCommand {
  std::string profile;

  explicit SetProfilePicture(std::string profile) : profile(std::move(profile)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&SetProfilePicture::profile>(type); }
};

// Uses a temporary item that needs no slot; the server's pushes bring its effect.
struct UseConsumableBuff : ZindleCommand {
  std::string itemId;
  bool needsBuy = false;

  UseConsumableBuff(std::string itemId, bool needsBuy) : itemId(std::move(itemId)), needsBuy(needsBuy) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&UseConsumableBuff::itemId, &UseConsumableBuff::needsBuy>(type); }
};

struct UseResourceItem : ZindleCommand {  // uses an item that contains resources; the server's pushes bring them
  std::string resourceId, itemId;
  bool needsBuy = false;
  std::int32_t tz = 0, cost = 0;

  // `callback` is called once the server has answered, even with an error.
  UseResourceItem(std::string resourceId, std::string itemId, bool needsBuy, Hux::Action<> callback)
      : resourceId(std::move(resourceId)), itemId(std::move(itemId)), needsBuy(needsBuy), cb(std::move(callback)) {}
  bool ExecuteClient() override;
  void HandleResponse(const std::string& err, const engine::Json& data) override;
  static void describe(auto& type) {
    Fields<&UseResourceItem::resourceId, &UseResourceItem::itemId, &UseResourceItem::needsBuy, &UseResourceItem::tz,
           &UseResourceItem::cost>(type);
  }

 private:
  const Hux::Action<> cb;
};

// ---- For developers

struct CheatAddItemsByType : ZindleCommand {  // adds `amount` of each item of the type
  std::string itemType, faction;
  std::int32_t amount = 0;

  CheatAddItemsByType(std::string faction, std::string itemType, std::int32_t amount)
      : itemType(std::move(itemType)), faction(std::move(faction)), amount(amount) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&CheatAddItemsByType::itemType, &CheatAddItemsByType::faction, &CheatAddItemsByType::amount>(type);
  }
};

struct CheatAllianceRedeemers : ZindleCommand {
  std::int64_t aid = 0;
  std::string redeemerString;

  CheatAllianceRedeemers(std::int64_t aid, std::string redeemerString)
      : aid(aid), redeemerString(std::move(redeemerString)) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) {
    Fields<&CheatAllianceRedeemers::aid, &CheatAllianceRedeemers::redeemerString>(type);
  }
};

struct CheatClearInventory : ZindleCommand {
  bool ExecuteClient() override { return true; }
};

struct CheatDeltaResource : ZindleCommand {
  std::string res;
  std::int64_t count = 0;

  CheatDeltaResource(std::string res, std::int64_t count) : res(std::move(res)), count(count) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&CheatDeltaResource::res, &CheatDeltaResource::count>(type); }
};

struct CheatHCPurchase : ZindleCommand {
  std::int64_t amount = 0;
  float spend = 0;

  CheatHCPurchase(std::int64_t amount, float spend) : amount(amount), spend(spend) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&CheatHCPurchase::amount, &CheatHCPurchase::spend>(type); }
};

struct CheatRedeemers : ZindleCommand {
  std::string redeemerString, spendString;

  CheatRedeemers(std::string redeemerString, std::string spendString)
      : redeemerString(std::move(redeemerString)), spendString(std::move(spendString)) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&CheatRedeemers::redeemerString, &CheatRedeemers::spendString>(type); }
};

}  // namespace Zindle::Player
