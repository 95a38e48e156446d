/*
 * Runs the player's commands on the client and, after an unlock, starts the building upgrade that
 * may follow from it. A command that costs something gathers its spends and gains in a
 * RedeemerPayload made from itself, and hands that to ClientRedeemerService in one call once its
 * own checks have passed. Refuse doesn't return, so the code after it can rely on what was
 * checked. Local state outside the payload, such as the slots or the list of unlocks, is changed
 * after that call. Answers from the server arrive later, in HandleResponse.
 */
#include "client/session/commands/PlayerCommands.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/unlocks/UnlockActions.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/goods/SlotRules.h"
#include "client/rules/progression/UnlockRules.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/RequirementUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"

namespace Zindle::Player {

// Each command that the header declares has its line here, including those such as BuyResource
// whose ExecuteClient merely returns true in the header. A new command needs one as well.
REGISTER_CLASS(ActivateBuffInSlot, ZindleCommand);
REGISTER_CLASS(BuyActiveBuffSlot, ZindleCommand);
REGISTER_CLASS(BuyItemToDonate, ZindleCommand);
REGISTER_CLASS(BuyResource, ZindleCommand);
REGISTER_CLASS(BuyShout, ZindleCommand);
REGISTER_CLASS(DoUnlock, ZindleCommand);
REGISTER_CLASS(RemoveBaseItem, ZindleCommand);
REGISTER_CLASS(SetProfilePicture, ZindleCommand);
REGISTER_CLASS(UseConsumableBuff, ZindleCommand);
REGISTER_CLASS(UseResourceItem, ZindleCommand);
REGISTER_CLASS(CheatAddItemsByType, ZindleCommand);
REGISTER_CLASS(CheatAllianceRedeemers, ZindleCommand);
REGISTER_CLASS(CheatClearInventory, ZindleCommand);
REGISTER_CLASS(CheatDeltaResource, ZindleCommand);
REGISTER_CLASS(CheatHCPurchase, ZindleCommand);
REGISTER_CLASS(CheatRedeemers, ZindleCommand);

namespace {

void ThrowIfError(const std::string& error) {  // throws the error message, unless it is empty
  if (!error.empty()) throw std::runtime_error(error);
}

// Also false when there is no BuffsManager, so UseConsumableBuff then refuses the item instead of
// spending it.
bool IsBuff(const RedeemerObject& redeemer) {
  const auto* buffs = Hux::Zentro::Hub::Find<Hux::Zentro::BuffsManager>();
  return buffs && buffs->GetBuffDetails(redeemer.data);
}

// Returns the data with which InvitesManager answers an invitation, but with ids as tables.
engine::Json AnswerTo(const std::string& inviteId) {
  const auto* invites = Hux::Zentro::Hub::Find<Hux::Zentro::InvitesManager>();
  engine::Json answers = invites->BuildAnswerInviteData({inviteId});
  // The loop variable is a copy, so this relies on copies of a Json sharing their contents: Set
  // has to reach the answers that are returned.
  for (engine::Json answer : answers.Items()) {
    for (const char* key : {"s_uid", "o_id"}) {
      const Hux::Zentro::Id id(answer[key]);
      answer.Set(key, engine::Json::Table({{"Value", id.Value()}, {"Valid", id.Valid()}}));
    }
  }
  return answers;
}

// Called once the payment has gone through. The slots are set before Refresh, so that whatever it
// updates can read the new ones. Without a PlayerDataManager they are stored all the same.
void StoreSlots(ConsumableBuffData slots) {
  LocalPlayerUtils::SetActiveConsumableBuffs(std::move(slots));
  if (auto* data = PlayerDataManager::Instance()) data->Refresh();
}

}  // namespace

// ---- Slots for temporary items

bool ActivateBuffInSlot::ExecuteClient() {
  RedeemerPayload payload = MakePayload(*this);
  // The purchase goes into the same payload as the spend below, so the item is bought and used in
  // one step and the inventory count ends where it began: 2 potions stay 2.
  if (needsBuy && WorldRulesFacade::Instance().GetItemConfig(itemId)) {
    AddItemPurchase(payload, itemId, "Cannot afford to buy consumable to activate buff");
  }
  if (!needsBuy && LocalPlayerUtils::GetInventoryCount(itemId) < 1) {
    Refuse("ActivateBuffInSlot failed -- localPlayer doesn't own enough = {}", itemId);
  }
  // Fill changes this local value, which StoreSlots puts back at the end. If the slot is refused,
  // ThrowIfError leaves before the payload is redeemed, so no item is spent and no filled slot is
  // stored.
  ConsumableBuffData slots = LocalPlayerUtils::CleanupConsumableData();
  ThrowIfError(SlotRules::Fill(slots, itemId, slot, isHcSlot, LocalPlayer(), nowMS));
  RedeemerUtil::AddSpend(payload, itemId, 1);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  StoreSlots(std::move(slots));
  return true;
}

bool BuyActiveBuffSlot::ExecuteClient() {
  if (!LocalPlayerUtils::CanAffordHardCurrency(cost)) Refuse("Cannot afford to buy consumable to activate buff slot");
  ConsumableBuffData slots = LocalPlayerUtils::CleanupConsumableData();
  // The cost comes from the caller, and Buy compares it with the configured price: 49 for a slot
  // that costs 50 is an error, thrown before any currency is spent.
  ThrowIfError(SlotRules::Buy(slots, slot, cost, LocalPlayer(), nowMS));
  RedeemerPayload payload = MakePayload(*this);
  AddHCSpend(payload, cost);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  StoreSlots(std::move(slots));
  return true;
}

// ---- Items

BuyItemToDonate::BuyItemToDonate(const std::string& inviteId, std::string itemId, OnComplete onComplete)
    : invitesData(AnswerTo(inviteId)), itemId(std::move(itemId)), m_onComplete(std::move(onComplete)) {}

bool BuyItemToDonate::ExecuteClient() {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  if (!item) Refuse("The unknown item \"{}\" cannot be donated", itemId);
  // Rounded up, so a value of 20.2 costs 21, and held within the range of int32 so that a huge
  // value can't wrap around to a small or negative price.
  const auto price = engine::Saturate<std::int32_t>(double{std::ceil(item->calculatedValue)});
  if (!LocalPlayerUtils::CanAffordHardCurrency(price)) {
    WylCommon::WylLogger::GetLogger<BuyItemToDonate>().Error("Cannot afford hc cost to buy item to donate");
    return false;
  }
  RedeemerPayload payload = MakePayload(*this);
  // The price is all that goes into the payload. The item isn't added to this player's inventory,
  // as it is meant for someone else.
  AddHCSpend(payload, price);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

// On an error the callback isn't called, so a caller can't learn from it that the purchase failed.
void BuyItemToDonate::HandleResponse(const std::string& err, const engine::Json& data) {
  if (err.empty()) m_onComplete(data);
}

bool UseConsumableBuff::ExecuteClient() {
  const ConsumableConfigData* item = WorldRulesFacade::Instance().GetConsumableConfigData(itemId);
  if (!item || item->buffs.empty()) Refuse("No buff data found for consumable config with id = {}", itemId);
  if (!needsBuy && LocalPlayerUtils::GetInventoryCount(itemId) < 1) {
    Refuse("Error: Client data mismatch.  NeedsBuy set to false and inventory count is 0 for itemId =  {}", itemId);
  }
  RedeemerPayload payload = MakePayload(*this);
  if (needsBuy) AddItemPurchase(payload, itemId, "Error: Cannot afford to buy consumable to activate buff");
  // All buffs are looked up before the payload is redeemed, so one unknown buff among several
  // refuses the whole item and nothing is spent.
  for (const RedeemerObject& buff : item->buffs) {
    if (!IsBuff(buff)) Refuse("Error: no buff data found for buffId = {}", buff.data);
  }
  RedeemerUtil::AddSpend(payload, itemId, 1);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

bool UseResourceItem::ExecuteClient() {
  if (!WorldRulesFacade::Instance().GetItemConfig(itemId)) return false;
  RedeemerPayload payload = MakePayload(*this);
  // A bought item doesn't pass through the inventory: its price is paid in hc and no item is
  // spent. An owned item is taken from the inventory instead, and tz and cost keep their 0.
  if (needsBuy) {
    tz = LocalPlayerUtils::Timezone();
    cost = LocalGameExchange::HCCostForItem(itemId, 1);
    AddHCSpend(payload, cost);
  } else {
    RedeemerUtil::AddSpend(payload, itemId, 1);
  }
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

void UseResourceItem::HandleResponse(const std::string&, const engine::Json&) { cb(); }

bool CheatAddItemsByType::ExecuteClient() {
  RedeemerPayload payload = MakePayload(*this);
  for (const std::string& id : LocalItemUtils::ItemNames()) {
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(id);
    // The type is compared by the name of its enum value, so the spelling must match exactly. If
    // nothing matches, the payload has no gains and the command still returns true.
    if (item && engine::EnumName(item->type) == itemType) RedeemerUtil::AddRedeem(payload, id, amount);
  }
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

// ---- The rest

bool BuyShout::ExecuteClient() {
  RedeemerPayload payload = MakePayload(*this);
  // The price is read from the global values when the command runs; the caller supplies just the
  // message and its attributes.
  AddHCSpend(payload, BalanceDataFacade::Instance().global_values().ChatShoutCost);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

bool SetProfilePicture::ExecuteClient() {
  auto* data = PlayerDataManager::Instance();
  // Without player data nothing changes. A missing chat profile, in contrast, only skips the
  // sprite below: the picture is still set and announced.
  if (!data || !data->Data()) return false;
  data->Data()->pp = profile;
  const auto* profiles = Hux::Zentro::Hub::Find<Hux::Zentro::UserProfileManager>();
  if (profiles && profiles->localProfile) profiles->localProfile->UpdateProfileSprite(profile);
  data->PortraitChanged();
  return true;
}

bool DoUnlock::ExecuteClient() {
  const UnlocksConfig* config = WorldRulesFacade::Instance().GetUnlocksConfig(unlockId);
  // Checked even if missing ingredients may be bought, because currency can stand in for the costs
  // but not for a prerequisite.
  if (!config || !UnlockRules::CanUnlock(*config, LocalPlayer())) Refuse("Slot unlock requirements not fulfilled");
  if (!buyMissingIngredients && !RequirementUtils::FulfillsCosts(*config)) {
    Refuse("Slot unlock requirements and costs not fulfilled");
  }
  RedeemerPayload payload = MakePayload(*this);
  payload.spends = ResolveSpends(config->spends, buyMissingIngredients);
  // The gains depend on the player's side, while the spends are the same for both.
  payload.redeems = BySide(config->tehlani_unlockedRedeemers, config->kovant_unlockedRedeemers);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  // Recorded before the dispatch, so that code reacting to DoUnlockSuccess already finds the
  // unlock in the player's data.
  LocalPlayerUtils::PlayerData()->unlocks.push_back(unlockId);
  ReactiveViewLayer::Dispatcher::Dispatch(DoUnlockSuccess{unlockId});
  return true;
}

}  // namespace Zindle::Player

void LocalPlayerUtils::DoUnlock(const std::string& unlockId, std::string entityId, bool buyMissing) {
  const UnlocksConfig* config = WorldRulesFacade::Instance().GetUnlocksConfig(unlockId);
  if (!config) {
    return WylCommon::WylLogger::GetLogger<LocalPlayerUtils>().Error("No unlockConfig found for unlockId= {}",
                                                                     unlockId);
  }
  const bool isUnlocked = ZindleManager::TryCommand(std::make_shared<Zindle::Player::DoUnlock>(unlockId, buyMissing));
  if (!isUnlocked || config->autoUpgrade.empty()) return;
  const auto base = HomeBase();
  // autoUpgrade names the config that the building has now, not the one it will get: grove_01
  // finds the grove that then becomes grove_02. With no such building the unlock stands and
  // nothing is upgraded. An entityId from the caller is used without comparing it to autoUpgrade.
  if (entityId.empty()) {
    const auto found = LocalBuildingUtils::GetBuildingByConfigId(config->autoUpgrade);
    if (!found) return;
    entityId = found->entityId;
  }
  // The upgrade is finalized only if it could be started. Its missing ingredients aren't bought,
  // even if buyMissing was set for the unlock, and a failure here doesn't undo the unlock.
  if (ZindleManager::TryCommand(std::make_shared<Zindle::Region::StartBuildingUpgrade>(
          base->baseId, entityId, /*buyMissingIngredients=*/false))) {
    ZindleManager::TryCommand(std::make_shared<Zindle::Region::FinalizeBuildingUpgrade>(base->baseId, entityId));
  }
}
