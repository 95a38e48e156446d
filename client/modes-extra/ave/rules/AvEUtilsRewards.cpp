// Rewards of islands and runs.
#include <algorithm>
#include <array>
#include <optional>

#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvERewardDetailsModalView.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

using AvE::RewardType;
using Kind = AvERewardConfig::RewardType;

// ---- Tiers and first-time rewards

static const Table<AvERewardConfig>& RewardRows() { return WorldRulesFacade::Instance().worldRules->AvERewards; }

// The rows come from the world rules, which RewardRows dereferences directly, so the rules must be
// loaded before this or any lookup below runs.
AvERules::Tiers AvEUtils::GetRewardTiers(std::string_view aveConfigId) {
  return AvERules::RewardTiers(RewardRows(), aveConfigId);
}

// Progress in a run is the number of killed bosses, and it is measured against the tiers of the
// run's own config.
std::int32_t AvEUtils::GetRewardTier(const AvE::AvEData& run) {
  return AvERules::RewardTier(GetRewardTiers(run.aveConfigId), run.killedBosses);
}

std::int32_t AvEUtils::GetNextRewardTier(const AvE::AvEData& run) {
  return AvERules::NextRewardTier(GetRewardTiers(run.aveConfigId), run.killedBosses);
}

// Highest minProgress among the first-time rows of a run, in whatever order the table yields them.
// The first match seeds the maximum through value_or, so no made-up start value can win; without a
// match the result stays empty, which HasFirstTimeRewards uses as its answer.
static std::optional<std::int32_t> LastFirstTimeProgress(std::string_view aveConfigId) {
  std::optional<std::int32_t> lastProgress;
  for (const auto& [id, reward] : RewardRows()) {
    if (reward.rewardsType != Kind::FirstTime || reward.aveId != aveConfigId) continue;
    lastProgress = std::max(lastProgress.value_or(reward.minProgress), reward.minProgress);
  }
  return lastProgress;
}

bool AvEUtils::HasFirstTimeRewards(std::string_view aveConfigId) {
  return LastFirstTimeProgress(aveConfigId).has_value();
}

// Returns a reference, so a missing row needs an object that outlives the call: the static empty
// list. Otherwise the reference points into the rules table and is valid only as long as that row
// is.
const AvEUtils::Redeemers& AvEUtils::GetFirstTimeRewards(std::string_view aveConfigId, std::int32_t minProgress) {
  static const Redeemers none;
  const AvERewardConfig* found = AvERules::FirstTimeRewards(RewardRows(), aveConfigId, minProgress);
  return found ? found->rewards : none;
}

// The stat holds the tier that the player has reached, plus 1.
bool AvEUtils::HasEarnedFirstTimeRewards(std::string_view aveConfigId, std::int32_t minProgress) {
  const auto* difficulty = GetDifficultyConfig(aveConfigId);
  const auto* stats = Hux::Zentro::Hub::Find<Hux::Zentro::StatsManager>();
  const auto tiers = GetRewardTiers(aveConfigId);
  // The position in the list of normal tiers matters here, not the row of the first-time reward. A
  // minProgress that no tier starts at gives end(), and the result is then false.
  const auto tier = std::ranges::find(tiers, minProgress, &AvERewardConfig::minProgress);
  // With tiers starting at 3 and 9, a stat of 2 has earned the first (2 > 0 + 1) but not the
  // second (2 > 1 + 1 fails); a stat of 3 has earned both. The null checks must stay in front of
  // GetValue.
  return difficulty && stats && tier != tiers.end() && stats->GetValue(difficulty->ftrStat) > tier - tiers.begin() + 1;
}

// Checking the last reward is enough, because a stat that exceeds the position of a later tier
// exceeds those of the earlier ones too. A run without first-time rewards gives false, not true.
bool AvEUtils::HasEarnedAllFirstTimeRewards(std::string_view aveConfigId) {
  const auto lastProgress = LastFirstTimeProgress(aveConfigId);
  return lastProgress && HasEarnedFirstTimeRewards(aveConfigId, *lastProgress);
}

// Adds up the quantities of one item over the team rows that the progress lies in or has passed.
// For rows 1 to 2 with 5 pieces and 3 to 4 with 7, progress 1 gives 5 and progress 3 gives 5 + 7 =
// 12.
std::int32_t AvEUtils::GetTotalTeamRewardEarned(std::string_view aveConfigId, std::int32_t teamProgress,
                                                std::string_view itemId) {
  std::int32_t sum = 0;
  for (const auto& [id, config] : RewardRows()) {
    if (config.rewardsType != Kind::Team || config.aveId != aveConfigId) continue;
    const bool isReached = config.minProgress <= teamProgress && teamProgress <= config.maxProgress;
    // A row that does not contain the progress still counts once both of its bounds lie below it,
    // so earlier tiers stay in the sum.
    if (!isReached && std::max(config.minProgress, config.maxProgress) >= teamProgress) continue;
    for (const RedeemerObject& reward : config.rewards) {
      if (reward.data == itemId) sum += static_cast<std::int32_t>(reward.quantity);
    }
  }
  return sum;
}

// Does nothing for a config id without a difficulty.
void AvEUtils::ShowRewards(const std::string& aveConfigId) {
  if (const auto* difficulty = GetDifficultyConfig(aveConfigId)) {
    AvERewardDetailsModalView::Open(GetAvEType(aveConfigId), GetDifficultyIndex(*difficulty),
                                    /*allowDifficultyPaging=*/false);
  }
}

// ---- Rewards of an island, for the local player

static bool IsClaimedByLocalPlayer(const std::vector<std::int64_t>& claimed) {
  return engine::Contains(claimed, LocalPlayerUtils::uid());
}

bool AvEUtils::HasLocalPlayerClaimedRewards(const AvE::NodeData& node) { return IsClaimedByLocalPlayer(node.claimed); }
bool AvEUtils::HasLocalPlayerClaimedRewards(const AvE::NPCData& npc) { return IsClaimedByLocalPlayer(npc.claimed); }

// Calls `call` for each list of rewards that the local player has not claimed, until a call returns true. The second
// argument contains the uids of the players who have claimed these rewards.
template <class Node>
static bool AnyUnclaimed(Node& node, auto&& call) {
  // The node's own rewards need the whole node to be cleared, whereas those of an NPC below need
  // only that NPC to be beaten. Node may be const or not; with a mutable node, `call` gets a
  // claimed list that it can change.
  if (!node.rewardData.empty() && node.status == AvE::NodeStatus::Cleared && !IsClaimedByLocalPlayer(node.claimed) &&
      call(node.rewardData, node.claimed)) {
    return true;
  }
  return std::ranges::any_of(node.npcData, [&](auto& npc) {
    return npc.cleared != 0 && !npc.rewardData.empty() && !IsClaimedByLocalPlayer(npc.claimed) &&
           call(npc.rewardData, npc.claimed);
  });
}

std::vector<AvE::RewardData> AvEUtils::GetRewards(const AvE::NodeData& node) {
  std::vector<AvE::RewardData> rewards;
  // Returning false keeps AnyUnclaimed going, so the node's list and those of its NPCs are all
  // collected, in that order.
  AnyUnclaimed(node, [&](const auto& unclaimed, const auto&) {
    rewards.insert(rewards.end(), unclaimed.begin(), unclaimed.end());
    return false;
  });
  return rewards;
}

// Turns a type into one bit of a mask, so that several types can be asked for at once: a type with
// value 2 becomes 1 << 2 = 4. Values from 0 to 30 keep the mask positive.
static constexpr std::int32_t FlagOf(RewardType type) { return 1 << static_cast<int>(type); }

bool AvEUtils::HasRewards(const AvE::NodeData& node, RewardType type, std::string_view id) {
  return HasRewards(node, FlagOf(type), id);
}

// True if a single reward matches both the flags and the id; the search ends at the first list
// that has one.
bool AvEUtils::HasRewards(const AvE::NodeData& node, std::int32_t rewardTypeFlags, std::string_view id) {
  return AnyUnclaimed(
      node, [&](const auto& unclaimed, const auto&) { return HasRewwardsOfType(unclaimed, rewardTypeFlags, id); });
}

// Looks at the list alone. Whether it is cleared or claimed has to be settled by the caller, as
// AnyUnclaimed does for HasRewards. An empty id matches rewards with any id.
bool AvEUtils::HasRewwardsOfType(const std::vector<AvE::RewardData>& rewards, std::int32_t rewardTypeFlags,
                                 std::string_view id) {
  return std::ranges::any_of(rewards, [&](const AvE::RewardData& reward) {
    return (rewardTypeFlags & FlagOf(reward.type)) != 0 && (id.empty() || reward.id == id);
  });
}

// Adds the player only to lists whose rewards can be claimed now. AnyUnclaimed skips lists that
// already hold the uid, so a second call adds no duplicate, and NPCs beaten later can still be
// claimed then.
void AvEUtils::MarkClaimed(AvE::NodeData& node) {
  AnyUnclaimed(node, [](const auto&, std::vector<std::int64_t>& claimed) {
    MarkClaimed(claimed);
    return false;
  });
}

// Appends without looking for the uid first; callers that use this overload directly must avoid
// duplicates themselves.
void AvEUtils::MarkClaimed(std::vector<std::int64_t>& claimed) { claimed.push_back(LocalPlayerUtils::uid()); }

// Splits ids of the form type:data, so "inv:sc" becomes type "inv" and data "sc". Rewards of other
// types are left out, so the result can be shorter than the input.
AvEUtils::Redeemers AvEUtils::RewardsAsRedeemers(const std::vector<AvE::RewardData>& rewards) {
  Redeemers goods;
  for (const AvE::RewardData& reward : rewards) {
    if (reward.type != RewardType::TeamRedeemer) continue;
    const std::size_t firstColon = reward.id.find(':');
    const std::size_t secondColon = firstColon == std::string::npos ? firstColon : reward.id.find(':', firstColon + 1);
    // Both no colon and a second colon are logged, but only an id without any colon is dropped.
    // "inv:wood:3" has colons at 3 and 8, so data takes 8 - 3 - 1 = 4 characters, "wood", and the
    // rest is ignored.
    if (firstColon == std::string::npos || secondColon != std::string::npos) {
      engine::log::Error("Expected 2 indicies for reward data id={}", reward.id);
    }
    if (firstColon == std::string::npos) continue;
    RedeemerObject& good = goods.emplace_back();
    good.type = reward.id.substr(0, firstColon);
    good.data =
        reward.id.substr(firstColon + 1, secondColon == std::string::npos ? secondColon : secondColon - firstColon - 1);
    // The cast cuts off the fraction: 250.9 becomes 250.
    good.quantity = static_cast<std::int64_t>(reward.value);
  }
  return goods;
}

// ---- Reward options to choose from

const std::vector<AvE::RewardOptionData>* AvEUtils::GetRewardOptionsForLocalPlayer(const AvE::NodeData& node) {
  return engine::FindByKey(node.rewardOptions, LocalPlayerUtils::uid());
}

// Having an entry for the player is what counts, so an empty list of options also gives true.
bool AvEUtils::HasRewardOptions(const AvE::NodeData& node) { return GetRewardOptionsForLocalPlayer(node) != nullptr; }

AvEPickType AvEUtils::GetPickType(const AvE::NodeData& node) {
  using enum AvEPickType;
  // Options to choose from come before any plain reward, whatever the node's status; the node's
  // type only decides which of the two picks is returned.
  if (HasRewardOptions(node)) {
    return node.type == AvE::NodeType::SupplyCrate ? CrateRewardOptions : ClearRewardOptions;
  }
  struct RewardPick {
    RewardType type;
    std::string_view id;
    AvEPickType pick;
  };
  // The order is the priority: the first row with an unclaimed reward wins, so action points hide
  // a team buff on the same node. TeamBuff needs its id to tell units from towers, and a buff with
  // another id matches no row.
  static constexpr std::array<RewardPick, 5> kRewardPicks = {{{RewardType::ActionPoints, "", CrateWithActionPoints},
                                                              {RewardType::TroopUnlocks, "", CrateWithTroopUnlocks},
                                                              {RewardType::TeamBuff, "Units", ClearRewardAllUnitsBuff},
                                                              {RewardType::TeamBuff, "Towers", ClearRewardTowerBuff},
                                                              {RewardType::TeamRedeemer, "", ClearClaimableReward}}};
  const RewardPick* rewardPick =
      engine::FindIf(kRewardPicks, [&](const RewardPick& each) { return HasRewards(node, each.type, each.id); });
  return rewardPick ? rewardPick->pick : None;
}

// Takes the first match in the order of the nodes and copies its position, so the result does not
// depend on the node staying alive.
std::optional<HexPos> AvEUtils::FindCombatRewardOptionsForLocalPlayer(const AvE::InstanceData& instance) {
  const AvE::NodeData* node = engine::FindIf(
      instance.nodes, [](const AvE::NodeData& each) { return each.IsNormalCombat() && HasRewardOptions(each); });
  return node ? std::optional(node->pos) : std::nullopt;
}

// ---- Rewards of a run

bool AvEUtils::HasUnclaimedRewardsForLocalUser(const AvE::AvEData& run) {
  // Results count only once the run is resolved. A player without results in it has nothing to
  // claim.
  const auto* results = run.status == AvE::AvEStatus::Resolved ? GetLocalUserResults(run) : nullptr;
  return results && results->status != AvE::ParticipantResultsStatus::Claimed;
}

std::int32_t AvEUtils::GetLocalUserUnclaimedAvERewardCount() {
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  if (!runs) return 0;
  return static_cast<std::int32_t>(
      std::ranges::count_if(runs->aves, [](const Run& run) { return HasUnclaimedRewardsForLocalUser(*run); }));
}

AvEUtils::Run AvEUtils::GetMostRecentNonViewedAvEWithRewardsForLocalUser() {
  Run latestRun;
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  if (!runs) return latestRun;
  for (const Run& run : runs->aves) {
    const auto* results = run->status == AvE::AvEStatus::Resolved ? GetLocalUserResults(*run) : nullptr;
    // Stricter than HasUnclaimedRewardsForLocalUser: the status must still be None, so a run that
    // was seen but not claimed is counted there and skipped here.
    if (!results || results->status != AvE::ParticipantResultsStatus::None) continue;
    // On equal end times the earlier entry stays. If no run qualifies, the returned Run is null
    // and callers must check it.
    if (!latestRun || run->endTS > latestRun->endTS) latestRun = run;
  }
  return latestRun;
}
