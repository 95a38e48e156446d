#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "client/modes-extra/AvEData.h"
#include "client/sdk/hub/ManagerShell.h"

// Holds the runs of the mode that the members of an alliance play together.
class AvEManager : public Hux::Zentro::UpdatableShell {
 public:
  using Instance = std::shared_ptr<AvE::InstanceData>;
  using RewardOptions = std::shared_ptr<const AvE::CombatRewardOptionData>;

  bool IsCommanderInAnyAvE(std::string_view /*commanderId*/) const { return false; }

  Instance GetInstanceData(std::string_view id) const;  // null for an unknown one
  // What the player may choose from after the battle that he is in; null: nothing.
  const RewardOptions& ActiveCombatRewardOptions() const { return activeCombatRewardOptions_; }
  void ClearActiveCombatRewardOptions() { activeCombatRewardOptions_ = nullptr; }

  void Async(const std::string& message, const Json& payload) override;

 private:
  std::map<std::string, Instance, std::less<>> instances_;
  RewardOptions activeCombatRewardOptions_;
};
