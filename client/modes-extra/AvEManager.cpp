/*
 * Turns the backend's messages into the data that screens ask for: maps of runs, stored by id, and
 * the rewards on offer after a battle. Messages with other names are ignored.
 */
#include "client/modes-extra/AvEManager.h"

#include "client/combat/session/CombatManager.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Class.h"

AvEManager::Instance AvEManager::GetInstanceData(std::string_view id) const {
  const auto found = instances_.find(id);
  return found == instances_.end() ? nullptr : found->second;
}

void AvEManager::Async(const std::string& message, const Json& payload) {
  if (message == "InstanceUpdated") {
    const auto instance = std::make_shared<AvE::InstanceData>(engine::ReadRecord<AvE::InstanceData>(payload, message));
    // An update replaces the whole object, so whoever holds the earlier pointer keeps the old
    // state and must ask again.
    instances_[instance->_id] = instance;
  } else if (message == "CombatRewardOptions") {
    auto options = engine::ReadRecord<AvE::CombatRewardOptionData>(payload, message);
    const auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
    // Options for a battle other than the active one are dropped, and those stored earlier remain.
    if (!battles || battles->ActiveBattleKnobId() != options.combatId) return;
    activeCombatRewardOptions_ = std::make_shared<const AvE::CombatRewardOptionData>(std::move(options));
  }
}
