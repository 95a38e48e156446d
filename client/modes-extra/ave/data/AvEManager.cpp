#include "client/modes-extra/ave/data/AvEManager.h"

#include <algorithm>

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Class.h"

AvEManager::Run AvEManager::GetAvEData(std::string_view aveId) const {
  const auto found = std::ranges::find(aves, aveId, &AvE::AvEData::aveId);
  return found == aves.end() ? nullptr : *found;
}

AvEManager::Run AvEManager::GetNextEndingAvEData() const {
  Run next;
  for (const Run& run : aves) {
    if (run->status != AvE::AvEStatus::Active || run->endTS <= Hux::Time::Now()) continue;
    if (!next || run->endTS < next->endTS) next = run;
  }
  return next;
}

AvEManager::Instance AvEManager::GetInstanceData(std::string_view id) const {
  const auto found = instances_.find(id);
  return found == instances_.end() ? nullptr : found->second;
}

void AvEManager::FetchInstance(const std::string& instanceId, const OnInstance& callback) {
  const Instance instance = GetInstanceData(instanceId);
  callback(instance ? "" : "There is no map " + instanceId, instance);
}

void AvEManager::Async(const std::string& message, const Json& payload) {
  if (message == "AvECreated" || message == "AvEUpdated" || message == "AvEResolved") {
    const auto run = std::make_shared<AvE::AvEData>(engine::ReadRecord<AvE::AvEData>(payload, message));
    std::erase_if(aves, [&](const Run& known) { return known->aveId == run->aveId; });
    aves.push_back(run);
  } else if (message == "InstanceUpdated") {
    const auto instance = std::make_shared<AvE::InstanceData>(engine::ReadRecord<AvE::InstanceData>(payload, message));
    instances_[instance->_id] = instance;
  } else if (message == "CombatRewardOptions") {
    auto options = engine::ReadRecord<AvE::CombatRewardOptionData>(payload, message);
    const auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
    if (!battles || battles->ActiveBattleKnobId() != options.combatId) return;
    activeCombatRewardOptions_ = std::make_shared<const AvE::CombatRewardOptionData>(std::move(options));
  }
}
