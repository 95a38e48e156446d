// What islands and runs bring.
#include "client/modes-extra/ave/rules/AvEUtils.h"

// The members here are also defined in AvEUtilsRewards.cpp, so a program can link only one of the
// two files. The tiers are empty for any config id.
AvERules::Tiers AvEUtils::GetRewardTiers(std::string_view) { return {}; }
std::int32_t AvEUtils::GetRewardTier(const AvE::AvEData&) { return {}; }
std::int32_t AvEUtils::GetNextRewardTier(const AvE::AvEData&) { return {}; }
bool AvEUtils::HasFirstTimeRewards(std::string_view) { return {}; }
// The list is static because the function returns a reference, which must outlive the call.
const AvEUtils::Redeemers& AvEUtils::GetFirstTimeRewards(std::string_view, std::int32_t) {
  static const Redeemers none;
  return none;
}
bool AvEUtils::HasEarnedFirstTimeRewards(std::string_view, std::int32_t) { return {}; }
bool AvEUtils::HasEarnedAllFirstTimeRewards(std::string_view) { return {}; }
std::int32_t AvEUtils::GetTotalTeamRewardEarned(std::string_view, std::int32_t, std::string_view) { return {}; }
void AvEUtils::ShowRewards(const std::string&) {}
bool AvEUtils::HasLocalPlayerClaimedRewards(const AvE::NodeData&) { return {}; }
bool AvEUtils::HasLocalPlayerClaimedRewards(const AvE::NPCData&) { return {}; }
std::vector<AvE::RewardData> AvEUtils::GetRewards(const AvE::NodeData&) { return {}; }
bool AvEUtils::HasRewards(const AvE::NodeData&, AvE::RewardType, std::string_view) { return {}; }
bool AvEUtils::HasRewards(const AvE::NodeData&, std::int32_t, std::string_view) { return {}; }
bool AvEUtils::HasRewwardsOfType(const std::vector<AvE::RewardData>&, std::int32_t, std::string_view) { return {}; }
// Leaves the claimed lists unchanged, so HasLocalPlayerClaimedRewards still answers false
// afterwards.
void AvEUtils::MarkClaimed(AvE::NodeData&) {}
void AvEUtils::MarkClaimed(std::vector<std::int64_t>&) {}
AvEUtils::Redeemers AvEUtils::RewardsAsRedeemers(const std::vector<AvE::RewardData>&) { return {}; }
bool AvEUtils::HasRewardOptions(const AvE::NodeData&) { return {}; }
// Null, in agreement with HasRewardOptions, which returns false.
const std::vector<AvE::RewardOptionData>* AvEUtils::GetRewardOptionsForLocalPlayer(const AvE::NodeData&) { return {}; }
// Empty braces give the pick whose underlying value is 0.
AvEPickType AvEUtils::GetPickType(const AvE::NodeData&) { return {}; }
std::optional<HexPos> AvEUtils::FindCombatRewardOptionsForLocalPlayer(const AvE::InstanceData&) { return {}; }
bool AvEUtils::HasUnclaimedRewardsForLocalUser(const AvE::AvEData&) { return {}; }
std::int32_t AvEUtils::GetLocalUserUnclaimedAvERewardCount() { return {}; }
// A null Run, which callers must check before they read from it.
AvEUtils::Run AvEUtils::GetMostRecentNonViewedAvEWithRewardsForLocalUser() { return {}; }
