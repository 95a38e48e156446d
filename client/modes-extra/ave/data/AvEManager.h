#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/ave/AvEData.h"
#include "client/sdk/hub/ManagerShell.h"

// Holds the runs of the mode that the members of an alliance play together, and the maps of their squads. It knows
// what the backend has pushed.
class AvEManager : public Hux::Zentro::UpdatableShell {
 public:
  using Run = std::shared_ptr<AvE::AvEData>;
  using Instance = std::shared_ptr<AvE::InstanceData>;
  using RewardOptions = std::shared_ptr<const AvE::CombatRewardOptionData>;
  using OnInstance = Hux::Action<const std::string& /*error*/, const Instance&>;  // an error, or a map

  bool IsCommanderInAnyAvE(std::string_view /*commanderId*/) const { return false; }

  Run GetAvEData(std::string_view aveId) const;        // null for an unknown one
  Run GetNextEndingAvEData() const;                    // null when none is under way
  Instance GetInstanceData(std::string_view id) const;  // null for an unknown one
  void FetchInstance(const std::string& instanceId, const OnInstance& callback);

  // What the player may choose from after the battle that he is in; null: nothing.
  const RewardOptions& ActiveCombatRewardOptions() const { return activeCombatRewardOptions_; }
  void ClearActiveCombatRewardOptions() { activeCombatRewardOptions_ = nullptr; }

  void Async(const std::string& message, const Json& payload) override;

 private:
  std::vector<Run> aves;
  std::map<std::string, Instance, std::less<>> instances_;
  RewardOptions activeCombatRewardOptions_;
};
