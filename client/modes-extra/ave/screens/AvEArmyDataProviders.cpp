/*
 * Supplies the deck editor with data about a run: one provider reads and changes a commander's
 * deck, the other adds army power, unit levels, buffs and the units unlocked in the run. Neither
 * keeps a copy of the run's state; they fetch it when asked, so a provider stays usable after the
 * store has received a newer map.
 */
#include "client/modes-extra/ave/screens/AvEArmyDataProviders.h"

#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Log.h"

// Null while no map is on display. The shared pointer keeps the map alive for the caller even if
// the store replaces it in the meantime.
static std::shared_ptr<const AvE::InstanceData> DisplayedInstance() {
  return AvEStore::Instance().GetState()->InstanceData;
}

// ---- The deck

void AvEArmyDataProvider::SetName(const std::string&) { engine::log::Error("Invalid"); }

std::vector<std::string> AvEArmyDataProvider::units() const {
  const auto* player = AvEUtils::GetActiveParticipant();
  return player ? AvEUtils::GetDeck(*player, m_commanderId) : std::vector<std::string>();
}

bool AvEArmyDataProvider::ReplaceSlot(std::int32_t index, const std::string& itemId) {
  // Only dispatches the change. The result true means that the request was sent, not that the slot
  // has already changed.
  ReactiveViewLayer::Dispatcher::Dispatch(AvE::ReplaceDeckSlot{m_commanderId, index, itemId});
  return true;
}

bool AvEArmyDataProvider::CanReplaceSlot(std::int32_t index, const std::string& itemId) const {
  return ArmyUtils::CanReplaceSlot(units(), index, itemId) == ArmyUtils::TransferResult::Success;
}

// ---- Deck editor

std::int32_t PlayerAvEArmyDataProvider::GetArmyPower(std::int32_t, const TargetInfo&) const {
  const auto instance = DisplayedInstance();
  return instance ? AvEUtils::GetLocalArmyPower(*instance, m_commanderId) : 0;
}

std::shared_ptr<BaseArmyDataProvider> PlayerAvEArmyDataProvider::GetArmyDataAtIndex(std::int32_t) const {
  // The index is ignored because there is only one deck. Each call creates a new provider, so a
  // value set with SetIsDefault lasts only as long as that object.
  return std::make_shared<AvEArmyDataProvider>(m_commanderId);
}

BasePlayerArmyDataProvider::UnitLevel PlayerAvEArmyDataProvider::GetUnitLevel(const std::string& id,
                                                                              const TargetInfo& targetInfo) const {
  UnitLevel level = BasePlayerArmyDataProvider::GetUnitLevel(id, targetInfo);
  // The base class has worked out the buff; only the level is replaced by the one that counts on
  // this map. The temporary shared pointer lives until the end of the statement, which is long
  // enough for the call.
  level.level = AvEUtils::GetLocalPlayerBaseUnitLevel(DisplayedInstance().get(), id);
  level.individualBuff = level.buff > 0;
  return level;
}

BasePlayerArmyDataProvider::LevelBuffs PlayerAvEArmyDataProvider::GatherLevelBuffs(const TargetInfo&) const {
  const auto instance = DisplayedInstance();
  const auto bestCommander =
      instance ? LocalPlayerUtils::GetCommanderById(AvEUtils::GetBestCommanderId(*instance)) : nullptr;
  // bestCommander can only be set if there is an instance, so instance needs no second test before
  // it is dereferenced.
  return bestCommander
             ? ArmySelectUtils::GetAllRelevantBuffs(bestCommander.get(), AvEUtils::GetAvETargetInfo(*instance))
             : LevelBuffs();
}

void PlayerAvEArmyDataProvider::ActivateUnitInfo(const std::string& unitId, std::int32_t, std::int32_t) {
  BasePlayerArmyDataProvider::ActivateUnitInfo(unitId, -1, -1);
}

std::vector<UnitSlotInfo> PlayerAvEArmyDataProvider::GetUnitList() const {
  std::vector<UnitSlotInfo> units = BasePlayerArmyDataProvider::GetUnitList();
  const auto* player = AvEUtils::GetActiveParticipant();
  for (UnitSlotInfo& unit : units) {
    // Enables units unlocked in the run whatever state the base class gave them. Other units keep
    // their state, and no unit is added to the list.
    if (player && player->unlocks.Find(unit.unitId)) unit.state = UnitSlotInfo::State::Enabled;
  }
  return units;
}
