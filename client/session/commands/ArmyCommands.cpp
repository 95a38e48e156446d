// The commands for decks and commanders.

#include "client/session/commands/ArmyCommands.h"

#include <stdexcept>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/rules/army/TalentRules.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/progression/TutorialRules.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"

// ---- Decks

namespace Zindle::Army {

// Registration is what lets a command be sent. Queueing a command without it throws before its
// effect is applied.
REGISTER_CLASS(ReplaceSlotContent, ZindleCommand);
REGISTER_CLASS(SetDeckName, ZindleCommand);
REGISTER_CLASS(SetDefaultDeck, ZindleCommand);
REGISTER_CLASS(StopAllArmies, ZindleCommand);

// All checks come before the single write at the end, so a refused change leaves the deck as it
// was. Refuse throws, so nothing after it runs.
bool ReplaceSlotContent::ExecuteClient() {
  const CommanderData::Deck* deck = LocalPlayerUtils::GetDeck(commanderId, armyId);
  // A missing deck is reported as a bad index too. With three slots, 0 to 2 pass and 3 is refused;
  // std::ssize is signed, so the comparison also holds for negative values.
  if (!deck || slotIndex < 0 || slotIndex >= std::ssize(*deck)) {
    Refuse("ReplaceSlotContent(), desync - slot index out of bounds={}", slotIndex);
  }
  // A slot can therefore be refilled with this command, but not emptied.
  if (unitId.empty()) {
    Refuse("ReplaceSlotContent(), desync - bad param value, unitId is null or empty={}", unitId);
  }
  const auto result = ArmyUtils::CanReplaceSlot(*deck, slotIndex, unitId);
  if (result != ArmyUtils::TransferResult::Success) {
    Refuse("ReplaceSlotContent(), desync - could not transfer {} to slot. Reasion={}", unitId,
           engine::EnumName(result));
  }
  LocalPlayerUtils::SetArmySlotId(commanderId, armyId, slotIndex, unitId);
  return true;
}

// Needs no return value, since Refuse never comes back.
bool SetDeckName::ExecuteClient() { Refuse("SetDeckName not supported"); }
bool SetDefaultDeck::ExecuteClient() { Refuse("SetDefaultDeck not supported"); }

}  // namespace Zindle::Army

// ---- Commanders

namespace Zindle::Commander {

REGISTER_CLASS(StartRecovery, ZindleCommand);
REGISTER_CLASS(FinishRecovery, ZindleCommand);
REGISTER_CLASS(UseItemOnRecoveringCommander, ZindleCommand);
REGISTER_CLASS(HealCommander, ZindleCommand);
REGISTER_CLASS(UpgradeCommanderTalent, ZindleCommand);
REGISTER_CLASS(SetCommanderHealth, ZindleCommand);
REGISTER_CLASS(SetNUECommanderHealth, ZindleCommand);
REGISTER_CLASS(Debug_SetCommanderTalent, ZindleCommand);

namespace {

using config::CommanderLayoutConfigManager;

// Never returns null: an unknown id throws. Callers rely on this and dereference the result
// directly.
std::shared_ptr<CommanderData> FindCommander(const std::string& commanderId) {
  if (auto commander = LocalPlayerUtils::GetCommanderById(commanderId)) return commander;
  Refuse("commander not found commanderId={}", commanderId);
}

// Gives every commander building in the layout the same health, keyed by its id as decimal text.
// Objects with ids below COMMANDER_BASE_ID are skipped, and an id that is already in the table is
// overwritten.
void AddBuildings(Table<float>& buildings, const CommanderLayoutConfigManager::ConfigData& layout, float health) {
  for (const auto& object : layout.Objects) {
    if (object.PersistentId >= CommanderLayoutConfigManager::COMMANDER_BASE_ID)
      buildings[std::to_string(object.PersistentId)] = health;
  }
}

}  // namespace

bool FinishRecovery::ExecuteClient() {
  const auto commander = FindCommander(commanderId);
  if (!ClientCommanderUtils::IsRecovering(*commander)) return false;  // it has ended by itself
  // Priced before the recovery is ended below. `hcCost` is a described field, so the server
  // receives the amount that was charged here.
  hcCost = ClientCommanderUtils::GetRushCost(*commander, nowMS);
  RedeemerPayload payload = MakePayload(*this);
  AddHCSpend(payload, hcCost);
  // Throws if the payment fails, which keeps the commander recovering.
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  ClientCommanderUtils::FinishRecovering(*commander);
  return true;
}

UseItemOnRecoveringCommander::UseItemOnRecoveringCommander(const CommanderData& commander, std::string itemId,
                                                           bool needsBuy)
    : itemId(std::move(itemId)), commanderId(commander.commanderId), needsBuy(needsBuy) {}

// Only pays; the commander isn't changed here. An unknown item or commander throws, while a
// commander who isn't recovering gives false, so the command isn't sent and nothing is spent.
bool UseItemOnRecoveringCommander::ExecuteClient() {
  if (!WorldRulesFacade::Instance().GetItemConfig(itemId)) {
    Refuse("Unable to find Item={}", itemId);
  }
  if (!ClientCommanderUtils::IsRecovering(*FindCommander(commanderId))) return false;  // there is nothing to pay for
  RedeemerPayload payload = MakePayload(*this);
  if (needsBuy) {
    // Set only when buying. If the item comes from the inventory, `hcCost` is sent as 0.
    hcCost = LocalGameExchange::HCCostForItem(itemId, 1);
    if (!LocalPlayerUtils::CanAffordHardCurrency(hcCost)) {
      Refuse("Cannot afford to buy consumable to reduce duration");
    }
    AddHCSpend(payload, hcCost);
  } else {
    RedeemerUtil::AddSpend(payload, itemId, 1);
  }
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

// Members are initialized in the order of their declaration, and `commanderData` is declared last,
// so `commander` still holds its object when the id is read from it. It must not be null.
// Quantities too large for 32 bits saturate instead of wrapping: 3,000,000,000 becomes
// 2,147,483,647.
HealCommander::HealCommander(std::shared_ptr<CommanderData> commander, std::int32_t optionIndex, float commanderHealth,
                             std::int64_t quantity, bool buyMissingItems)
    : commanderId(commander->commanderId),
      optionIndex(optionIndex),
      commanderHealth(commanderHealth),
      buyMissingItems(buyMissingItems),
      quantity(engine::Saturate<std::int32_t>(static_cast<double>(quantity))),
      commanderData(std::move(commander)) {}

// Changes the object that the caller passed in, without looking it up by id. A health of 1 is
// full; `commanderHealth` is only sent, not applied.
bool HealCommander::ExecuteClient() {
  commanderData->buildingHealth.clear();
  commanderData->health = 1;
  return true;
}

bool UpgradeCommanderTalent::ExecuteClient() {
  const auto commander = FindCommander(commanderId);
  // Checks against `currentRank`, the rank that the caller saw, and not the rank held now. A
  // second tap can thus pass here and is caught by the comparison below.
  const std::string error = TalentRules::GetUpgradeError(*commander, talentId, currentRank);
  if (!error.empty()) throw std::runtime_error(error);
  // Tapped twice: doesn't charge for a rank that the commander already has.
  if (ClientCommanderUtils::GetTalentRank(*commander, talentId) > currentRank) return false;
  // The price of a step is in the row of the rank being left: going from 1 to 2 costs what row 1
  // lists. If paying throws, the rank stays.
  PayCosts(*this, ClientCommanderUtils::GetTalentConfig(talentId, currentRank)->costs, buyMissingIngredients);
  ClientCommanderUtils::SetTalentRank(*commander, talentId, currentRank + 1);
  CraftDeficitPopup::Close();
  return true;
}

// Works out the buildings' health at construction, so the request is complete before it is queued.
// At full health the table stays absent, which means that all are intact.
SetCommanderHealth::SetCommanderHealth(std::string id, float health) : commanderId(std::move(id)), health(health) {
  if (health == 1) return;
  // Created before the lookup, so a commander without a known layout sends an empty table and not
  // an absent one.
  buildingHealth.emplace();
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  const auto* layouts = CommanderLayoutConfigManager::Instance();
  const CommanderLayoutConfigManager::ConfigData* layout =
      config && layouts ? layouts->Data.Find(config->combatLayout) : nullptr;
  if (!layout) return;
  AddBuildings(*buildingHealth, *layout, health);
  // Follows `Extends` one level only. Ids found in both layouts get the same health, so the order
  // of the two calls doesn't matter.
  if (const auto* extended = layouts->Data.Find(layout->Extends)) AddBuildings(*buildingHealth, *extended, health);
}

// For a step that sets no health, `commanderId` stays empty and `health` stays 0.
SetNUECommanderHealth::SetNUECommanderHealth(std::string moduleId, std::string step)
    : nueModuleId(std::move(moduleId)), stepId(std::move(step)) {
  const auto newHealth = TutorialRules::FindHealthAfterStep(stepId);
  if (!newHealth) return;
  commanderId = newHealth->commanderId;
  health = newHealth->health;
}

// Unlike the commands that use FindCommander, this doesn't throw for a missing commander. It
// returns false, and so isn't sent.
bool SetNUECommanderHealth::ExecuteClient() {
  const auto commander = LocalPlayerUtils::GetCommanderById(commanderId);
  if (commander) commander->health = health;
  return commander != nullptr;
}

// Sets any rank without checks or payment; only an unknown commander is refused.
bool Debug_SetCommanderTalent::ExecuteClient() {
  ClientCommanderUtils::SetTalentRank(*FindCommander(commanderId), talentId, rank);
  return true;
}

}  // namespace Zindle::Commander
