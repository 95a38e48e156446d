/*
 * Presents the decks of one commander and passes changes on to the session. The constructor makes
 * one small object per deck to display, which holds just a commander id and a deck id. A read such
 * as units() therefore looks the deck up again, and a write goes out as a command through
 * ZindleManager. Power, unit levels and buffs are worked out on each call, for the given target.
 */
#include "client/army/units/PlayerArmyDataProvider.h"

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "engine/core/Log.h"

// ---- A deck

void ArmyDataProvider::SetName(const std::string& value) {
  ZindleManager::TryCommand(std::make_shared<Zindle::Army::SetDeckName>(m_armyId, value));
}

void ArmyDataProvider::SetIsDefault(bool) {
  ZindleManager::TryCommand(std::make_shared<Zindle::Army::SetDefaultDeck>(m_armyId));
}

// Returns a copy, so the caller's list doesn't follow later changes to the deck. A deck that can't
// be found reads as empty.
std::vector<std::string> ArmyDataProvider::units() const {
  const auto* deck = LocalPlayerUtils::GetDeck(m_commanderId, m_armyId);
  return deck ? *deck : std::vector<std::string>();
}

bool ArmyDataProvider::ReplaceSlot(std::int32_t index, const std::string& itemId) {
  return ZindleManager::TryCommand(
      std::make_shared<Zindle::Army::ReplaceSlotContent>(m_commanderId, m_armyId, index, itemId));
}

bool ArmyDataProvider::CanReplaceSlot(std::int32_t index, const std::string& itemId) const {
  // Each result other than Success becomes false, so the reason for a refusal is lost here.
  return ArmyUtils::CanReplaceSlot(m_commanderId, m_armyId, index, itemId) == ArmyUtils::TransferResult::Success;
}

// ---- All decks of a commander

PlayerArmyDataProvider::PlayerArmyDataProvider(std::string commanderId) : m_commanderId(std::move(commanderId)) {
  // Without a commander the list stays empty, so GetArmyDataAtIndex returns null for each index.
  if (m_commanderId.empty()) return;
  for (const CommanderData::Deck& deck : ArmyUtils::GetArmiesForDisplay(m_commanderId)) {
    if (deck.empty()) engine::log::Error("Why store null in armies array?");
    // A deck's id is its position in this list, as text: the size before the insertion, so "0" for
    // the first deck and "2" for the third. GetDeck and the commands receive this id, so the order
    // of the decks matters.
    m_armyDataProvider.push_back(
        std::make_shared<ArmyDataProvider>(m_commanderId, std::to_string(m_armyDataProvider.size())));
  }
}

std::string PlayerArmyDataProvider::Title() const {
  const auto* commander = ShowArmy() ? WorldRulesFacade::Instance().GetCommanderConfig(m_commanderId) : nullptr;
  return commander ? Hux::Localizer::Substitute("ID_DECK_UI_TITLE", "commander", commander->FlavorName()) : "";
}

std::int32_t PlayerArmyDataProvider::GetArmyPower(std::int32_t index, const TargetInfo& targetInfo) const {
  const auto commander = CommanderUtils::GetCommanderData(m_commanderId);
  const auto deck = GetArmyDataAtIndex(index);
  return commander && deck ? ArmySelectUtils::GetLocalArmyPower(*commander, deck->units(), targetInfo) : 0;
}

// Counts from the commander's current record, not from the list made in the constructor.
std::int32_t PlayerArmyDataProvider::GetArmyCount() const {
  const auto commander = CommanderUtils::GetCommanderData(m_commanderId);
  return commander ? ArmyUtils::GetNumArmies(*commander) : 0;
}

std::shared_ptr<BaseArmyDataProvider> PlayerArmyDataProvider::GetArmyDataAtIndex(std::int32_t index) const {
  // With three decks, 0 to 2 are valid; -1 and 3 give null, which GetArmyPower turns into a power
  // of 0.
  return index >= 0 && index < std::ssize(m_armyDataProvider) ? m_armyDataProvider[index] : nullptr;
}

BasePlayerArmyDataProvider::UnitLevel PlayerArmyDataProvider::GetUnitLevel(const std::string& id,
                                                                           const TargetInfo& targetInfo) const {
  // The buff is returned beside the unit's own level, not added to it.
  const ArmySelectUtils::UnitBuff buff = ArmySelectUtils::GetUnitLevelBuffAmount(GetLevelBuffs(targetInfo), id);
  return {LocalUnitUtils::GetUnitLevel(id), buff.amount, buff.isSpecific};
}

BasePlayerArmyDataProvider::LevelBuffs PlayerArmyDataProvider::GatherLevelBuffs(const TargetInfo& targetInfo) const {
  return ArmySelectUtils::GetAllRelevantBuffs(CommanderUtils::GetCommanderData(m_commanderId).get(), targetInfo);
}

// If opened from a deck, the unit's window shows only this unit; the player can't step through the list of units.
void PlayerArmyDataProvider::ActivateUnitInfo(const std::string& unitId, std::int32_t sortMode,
                                              std::int32_t sortOrder) {
  if (ShowArmy()) sortMode = sortOrder = -1;
  BasePlayerArmyDataProvider::ActivateUnitInfo(unitId, sortMode, sortOrder);
}
