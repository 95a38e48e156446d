// How runs on the islands end, and the rewards for their participants.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Goals.h"
#include "standins/backend/routes/InstanceRewards.h"

namespace standins {
namespace {

using AvE::AvEStatus;
using AvE::ParticipantResultsStatus;
using engine::Json;
using Hux::Dot;
using Goods = std::vector<RedeemerObject>;

constexpr double kEndRetryDelaySeconds = 5;  // while a player still fights in a run that is due to end
// Ending a run removes at most one old run: with 6 stored, runs.front() goes and 5 stay.
constexpr std::size_t kKeptRuns = 5;

// Counts only enemies that have a combatId and a human attacker, so fights of computer players
// don't hold up the end of a run. An instance without a squad counts as not fighting.
bool IsAnyPlayerFighting(Call& call, const AvE::AvEData& run) {
  return std::ranges::any_of(run.instanceIds, [&](const std::string& id) {
    const auto squad = FindSquad(call, id);
    return squad && std::ranges::any_of(squad->map.nodes, [](const AvE::NodeData& node) {
             return std::ranges::any_of(node.npcData, [](const AvE::NPCData& enemy) {
               return !enemy.combatId.empty() && IsHumanPlayer(enemy.attacker);
             });
           });
  });
}

// Cancels all fights in a run that is over, so that they no longer count.
void CancelFights(Call& call, const AvE::AvEData& run) {
  // EndIslandFight looks up the enemy by combatId. Once that is cleared, a result that arrives
  // late finds no enemy and changes nothing.
  for (const std::string& id : run.instanceIds) {
    auto squad = FindSquad(call, id);
    if (!squad) continue;
    for (AvE::NodeData& island : squad->map.nodes) {
      for (AvE::NPCData& enemy : island.npcData) {
        enemy.combatId.clear();
        enemy.attacker = 0;
      }
    }
    SaveSquad(call, *squad);
  }
}

// Returns the rewards for tiers that the player of the call has reached for the first time. The player's `ftrStat` is
// their highest tier so far, plus one.
Goods FirstTimeRewards(Call& call, const AvERules::Kind& kind, const AvERules::Tiers& tiers, std::int32_t tier) {
  // Works on call.player, so AddResults has to switch to the participant first. Example: with a
  // stat of 2 and tier 3, the loop visits tiers 2 and 3, and the stat becomes 4. A player without
  // the stat starts at 1. Tiers count from 1, hence the index newTier - 1.
  Goods goods;
  const auto firstNewTier =
      static_cast<std::int32_t>(GoalCountsOf(call, call.player)[kind.difficulty->ftrStat].Integer(1));
  for (std::int32_t newTier = firstNewTier; newTier <= tier; ++newTier) {
    const auto* rewards = AvERules::FirstTimeRewards(WorldRulesFacade::Instance().worldRules->AvERewards,
                                                     kind.difficulty->aveId, tiers[newTier - 1]->minProgress);
    if (rewards) goods.insert(goods.end(), rewards->rewards.begin(), rewards->rewards.end());
  }
  // A run that ends on a lower tier than before must not lower the stat, or the player would get
  // the same first-time rewards again.
  if (tier >= firstNewTier) SetGoalCount(call, call.player, kind.difficulty->ftrStat, tier + 1);
  return goods;
}

// Returns goods that the squad has won, and that this participant has not collected from the islands.
Goods UncollectedGoods(Call& call, const AvE::AvEParticipantData& standing) {
  Goods goods;
  const auto squad = FindSquad(call, standing.instanceId);
  if (!squad) return goods;
  for (const AvE::NodeData& island : squad->map.nodes) {
    // Only cleared islands have been won by the squad. The claimed list is kept per island, so a
    // participant can have collected from one island and not from another.
    if (island.status != AvE::NodeStatus::Cleared || engine::Contains(island.claimed, standing.uid)) continue;
    for (const AvE::RewardData& reward : island.rewardData) {
      if (reward.type == AvE::RewardType::TeamRedeemer) goods.push_back(ToRedeemerObject(reward));
    }
  }
  return goods;
}

// Appends one result per human participant whose player can be found. It has to run while the
// islands still hold their claimed lists, because UncollectedGoods reads them.
void AddResults(Call& call, std::int64_t aid, AvE::AvEData& run, const AvERules::Kind& kind,
                const AvERules::Tiers& tiers) {
  const std::int32_t tier = AvERules::RewardTier(tiers, run.killedBosses);
  for (const auto& [uid, standing] : run.participants) {
    // Makes call.player the participant for the rest of this iteration, because GoodsForSide and
    // FirstTimeRewards depend on it. Computer players get a null player here, and the next line
    // skips them.
    const ActingFor participant(call, IsHumanPlayer(uid) ? call.players.Find(uid) : Json());
    if (call.player.IsNull()) continue;
    Goods rewards;
    // Flattens the goods first, so that each single good carries the context that tells where it
    // came from: "ftr" for first-time rewards, "ucr" for uncollected ones, and none for those of
    // the tier.
    const auto add = [&](const Goods& goods, const Json& context) {
      for (RedeemerObject& good : RedeemerObject::Flatten(GoodsForSide(call, goods))) {
        good.context = context;
        rewards.push_back(std::move(good));
      }
    };
    // Tier 0 means that too few bosses were beaten for a reward tier. The participant then gets
    // only what they left on the islands. The check also keeps tier - 1 a valid index.
    if (tier > 0) {
      const Goods& tierRewards = tiers[tier - 1]->rewards;
      // The rank within the run selects a bracket, which adapts the rewards of the tier. Without a
      // matching bracket, the rewards of the tier stay as they are.
      const auto* bracket = AvERules::FindBracket(*kind.type, AvERules::RankOf(run, uid));
      add(bracket ? AvERules::BracketBasedRewards(tierRewards, *bracket) : tierRewards, {});
      add(FirstTimeRewards(call, kind, tiers, tier), Json::Table({{"ftr", true}}));
    }
    add(UncollectedGoods(call, standing), Json::Table({{"ucr", true}}));
    run.results.push_back({uid, rewards, ParticipantResultsStatus::None});
    // Somebody who has left this alliance can't claim from its run any more, so they get the
    // rewards right away. Passing the stored element lets its Claimed status be saved with the
    // run.
    const bool canClaim = Aid(AllianceOf(call, uid)) == aid;
    if (!canClaim) GiveUnclaimedRewards(call, run.results.back());
  }
}

// Marks all rewards on the maps as claimed, because the run's results already contain the unclaimed ones.
void MarkIslandsAsClaimed(Call& call, const AvE::AvEData& run) {
  for (const std::string& id : run.instanceIds) {
    auto squad = FindSquad(call, id);
    if (!squad) continue;
    // Everybody in the squad is entered as having claimed, including those who had collected
    // already, so the lists can simply be replaced.
    std::vector<std::int64_t> members;
    for (const auto& [uid, participant] : squad->map.participants) members.push_back(uid);
    for (AvE::NodeData& island : squad->map.nodes) {
      island.claimed = members;
      island.rewardOptions.clear();
      for (AvE::NPCData& enemy : island.npcData) enemy.claimed = members;
    }
    SaveSquad(call, *squad);
  }
}

// Unlocks the next difficulty for the alliance, unless it has beaten this one or a higher one before.
void UnlockNextDifficulty(Call& call, Json alliance, const AvERules::Kind& kind) {
  Json stats = FindOrAddTable(alliance, "gamestats");
  // A missing stat has to differ from a stored 0: -1 lets the difficulty with index 0 count as
  // newly beaten. With a stored 2, the indices 0 to 2 return early.
  const std::int64_t highestCleared = stats.Has(kind.type->clearStat) ? stats[kind.type->clearStat].Integer() : -1;
  if (kind.index <= highestCleared) return;
  stats.Set(kind.type->unlockStat, kind.index);
  stats.Set(kind.type->clearStat, kind.index);
  NotifyOfAllianceChange(call, alliance);
}

// Moves a run to Resolved: it waits for human players, cancels what is left, works out the
// results, and then saves and prunes the runs. It takes only the alliance and the run from the
// data of the call, so it can repeat itself with the same data.
void EndRun(Call& call) {
  const std::int64_t aid = call.data["aid"].Integer();
  const std::vector<AvE::AvEData> runs = RunsOf(call, aid);
  const AvE::AvEData* found = engine::Find(runs, call.data["run"].Text(), &AvE::AvEData::aveId);
  // Makes repeated and early events harmless: a resolved run is not rewarded twice, and an event
  // before endTS does nothing.
  if (!found || found->status == AvEStatus::Resolved || found->endTS > call.Now()) return;
  AvE::AvEData run = *found;
  // The Ending status does not stop the next attempt, since only Resolved does. The retries go on
  // every 5 seconds until no human player is in a fight.
  if (IsAnyPlayerFighting(call, run)) {
    run.status = AvEStatus::Ending;
    call.LaterFromNow(kEndRetryDelaySeconds, EndRun, call.data);
    return SaveRun(call, aid, run, "AvEUpdated");
  }
  // Only fights of computer players can be left at this point, because a human one would have
  // caused a retry.
  CancelFights(call, run);
  run.status = AvEStatus::Resolved;
  const Json alliance = FindAlliance(call, aid);
  const AvERules::Kind kind = AvERules::FindKind(BalanceDataFacade::Instance().ave(), run.aveConfigId);
  // If the balance data no longer has this kind of run, nobody gets a result, and
  // AddMissingResults adds its placeholder below.
  if (kind) {
    const auto tiers = AvERules::RewardTiers(WorldRulesFacade::Instance().worldRules->AvERewards, run.aveConfigId);
    // The order matters: the results collect unclaimed goods from the islands, and only then may
    // the islands be marked as claimed. The other way round, UncollectedGoods would find nothing.
    AddResults(call, aid, run, kind, tiers);
    MarkIslandsAsClaimed(call, run);
    if (!alliance.IsNull() && AvERules::RewardTier(tiers, run.killedBosses) > 0)
      UnlockNextDifficulty(call, alliance, kind);
  }
  // Needs the Resolved status from above, because it ignores runs in other states.
  AddMissingResults(run);
  SaveRun(call, aid, run, "AvEResolved");
  if (alliance.IsNull()) {
    RemoveRuns(call, aid);
  } else if (runs.size() > kKeptRuns) {
    RemoveRun(call, aid, runs.front());
  }
}

// ---- Requests

void ChangeOwnResults(Call& call, void (*act)(Call& call, AvE::ParticipantResultsData& results)) {
  // Applies `act` to the caller's own results in the run that the request names, then saves that
  // run and notifies of it. Refuses if the run is unknown or holds no results for the caller.
  const std::int64_t aid = OwnAid(call);
  for (AvE::AvEData& run : RunsOf(call, aid)) {
    AvE::ParticipantResultsData* results = engine::Find(run.results, call.Uid(), &AvE::ParticipantResultsData::uid);
    if (run.aveId != Dot::String("aveId", call.data) || !results) continue;
    act(call, *results);
    return SaveRun(call, aid, run, "AvEUpdated");
  }
  call.Refuse();
}

void MarkViewed(Call& call) {
  ChangeOwnResults(call, [](Call&, AvE::ParticipantResultsData& results) {
    // Only None may become Viewed. Setting back a Claimed status would allow a second claim.
    if (results.status == ParticipantResultsStatus::None) results.status = ParticipantResultsStatus::Viewed;
  });
}

void ClaimRunRewards(Call& call) {
  ChangeOwnResults(call, [](Call& claim, AvE::ParticipantResultsData& results) {
    if (results.status == ParticipantResultsStatus::Claimed) return claim.Refuse();
    results.status = ParticipantResultsStatus::Claimed;
    Give(claim, results.rewards);
  });
}

// Does nothing: a run ends by itself when it is due, and a push would only make the client ask again.
void IgnoreEndRequest(Call&) {}

const Routes routes({{"GET /ave/markRewardsViewed/", MarkViewed},
                     {"GET /ave/claimRewards/", ClaimRunRewards},
                     {"GET /ave/tryToEnd/", IgnoreEndRequest},
                     {"EVENT run-ends", EndRun}});

}  // namespace

// Keeps the results of a resolved run from being empty. The entry has uid 0, no rewards and the
// status Claimed, so there is nothing to hand out from it.
void AddMissingResults(AvE::AvEData& run) {
  if (run.status != AvEStatus::Resolved || !run.results.empty()) return;
  run.results.push_back({0, {}, ParticipantResultsStatus::Claimed});
}

// Gives the rewards to the owner of the results, whoever makes the call. The Claimed status makes
// a second call do nothing. The caller has to save the run afterwards. If the player can't be
// found, the status stays as it was.
void GiveUnclaimedRewards(Call& call, AvE::ParticipantResultsData& results) {
  const ActingFor participant(call, call.players.Find(results.uid));
  if (results.status == ParticipantResultsStatus::Claimed || call.player.IsNull()) return;
  results.status = ParticipantResultsStatus::Claimed;
  Give(call, results.rewards);
}

// Has to run while the player is still a member, because the alliance is looked up through them.
// It covers each of the alliance's runs that has results for them.
void GiveRewardsBeforeLeaving(Call& call, std::int64_t uid) {
  const std::int64_t aid = Aid(AllianceOf(call, uid));
  for (AvE::AvEData& run : RunsOf(call, aid)) {
    AvE::ParticipantResultsData* results = engine::Find(run.results, uid, &AvE::ParticipantResultsData::uid);
    if (!results) continue;
    GiveUnclaimedRewards(call, *results);
    SaveRun(call, aid, run, "AvEUpdated");
  }
}

// Schedules without an acting player, because the end belongs to the alliance's run and not to
// whoever makes this call. EndRun switches to each participant itself.
void ScheduleRunEnd(Call& call, std::int64_t aid, const AvE::AvEData& run) {
  const ActingFor nobody(call, {});
  call.AtMS(run.endTS * 1000LL, EndRun, Json::Table({{"aid", aid}, {"run", run.aveId}}));
}

}  // namespace standins
