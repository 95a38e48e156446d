/*
 * Computes what a raid allows and yields from the balance data and the state of a run, both passed
 * in by the caller; nothing is kept between calls. Action points aren't stored as a balance: they
 * are derived from a start time, the current time and a count of spent points, and SpendActions
 * updates the counts. MarkCleared advances the islands' statuses along the paths that LinkedNodes
 * finds. For rewards, RewardTiers makes the sorted list that RewardTier and NextRewardTier expect,
 * while a rank from RankOf leads through FindBracket to the adjustments of BracketBasedRewards.
 */
#include "client/rules/ave/AvERules.h"

#include <algorithm>
#include <cmath>

#include "client/rules/world/HexUtils.h"
#include "engine/core/Find.h"

using AvE::NodeStatus;
using AvE::NodeType;
using WorldShared::HexUtils;

AvERules::Kind AvERules::FindKind(const Info& info, std::string_view aveConfigId) {
  for (const auto& [name, type] : info.aveTypes) {
    const auto found = std::ranges::find(type.difficultyLevels, aveConfigId, &Difficulty::aveId);
    if (found == type.difficultyLevels.end()) continue;
    // The pointers lead into `info`, so a Kind must not outlive it.
    return {&name, &type, &*found, static_cast<std::int32_t>(found - type.difficultyLevels.begin())};
  }
  return {};
}

// ---- Action points

static std::int32_t RefilledPoints(const AvERules::Info& info, std::int32_t since, std::int32_t now) {
  // Without a refill time the points count as full at once, which also avoids a division by zero
  // below.
  if (info.actionRefreshDurationS < 1) return info.maxActionPoints;
  // Rounds down, also below zero: 50 seconds before `since`, with 100 seconds per point, this
  // gives -1, where integer division would give 0.
  return static_cast<std::int32_t>(
      std::floor(static_cast<float>(now - since) / static_cast<float>(info.actionRefreshDurationS)));
}

std::int32_t AvERules::FirstActionPointTS(const Info& info, std::int32_t startTS) {
  return startTS - info.initialActionPoints * info.actionRefreshDurationS;
}

std::int32_t AvERules::AvailableActions(const Info& info, const AvE::AvEData& run,
                                        const AvE::AvEParticipantData* participant, std::int32_t now) {
  if (!participant) {
    return std::min(info.maxActionPoints, RefilledPoints(info, FirstActionPointTS(info, run.startTS), now));
  }
  // The maximum limits refilled points after subtracting the spent ones. Extra points are added
  // afterwards, so they can lift the total above the maximum.
  const std::int32_t points = RefilledPoints(info, participant->actionPointTS, now) - participant->spentActionPoints;
  return participant->extraActions + std::min(info.maxActionPoints, points);
}

std::int32_t AvERules::ActionsFullTime(const Info& info, const AvE::AvEData& run,
                                       const AvE::AvEParticipantData* participant, std::int32_t now) {
  const std::int32_t since = participant ? participant->actionPointTS : FirstActionPointTS(info, run.startTS);
  const std::int32_t spentPoints = participant ? participant->spentActionPoints : 0;
  // Solves the refill formula for the time at which refilled minus spent points equals the
  // maximum. With 2 points spent, a maximum of 10 and 100 seconds per point, that is 1200 seconds
  // after `since`. Extra points play no part.
  const std::int32_t fullTime = since + (spentPoints + info.maxActionPoints) * info.actionRefreshDurationS;
  return now < fullTime ? fullTime : -1;
}

std::int32_t AvERules::TimeTillNextAction(const Info& info, std::int32_t startTS, std::int32_t now) {
  // A step of at least 1 keeps the remainder below defined when no refill time is configured.
  const std::int32_t step = std::max(info.actionRefreshDurationS, 1);
  // From `startTS` on, this counts down from a full step to 1 and never reaches 0: at the moment a
  // point arrives, it already gives the time to the next. FirstActionPointTS lies whole steps
  // before the start, so both have the same rhythm.
  return step - (now - startTS) % step;
}

bool AvERules::SpendActions(const Info& info, const AvE::AvEData& run, AvE::AvEParticipantData& participant,
                            std::int32_t count, std::int32_t now) {
  // A negative count would pass the comparison and hand out points, so it is refused first.
  if (count < 0 || AvailableActions(info, run, &participant, now) < count) return false;
  // Points beyond the maximum are lost. Otherwise a player would have hundreds after a day's absence.
  const std::int32_t refilledPoints = RefilledPoints(info, participant.actionPointTS, now);
  // Counts the lost points as spent, which leaves at most the maximum to use. With 890 refilled, 2
  // spent and a maximum of 10, the spent count rises to 880. AvailableActions gives the same
  // result before and after this step.
  participant.spentActionPoints = std::max(participant.spentActionPoints, refilledPoints - info.maxActionPoints);
  // Refilled minus spent can be negative before refilling starts; the lower bound 0 then takes the
  // whole count from the extra points. The availability check above ensures that these suffice.
  const std::int32_t regularPoints = std::clamp(refilledPoints - participant.spentActionPoints, 0, count);
  participant.spentActionPoints += regularPoints;
  participant.extraActions -= count - regularPoints;
  participant.spentExtraActionPoints += count - regularPoints;
  return true;
}

std::optional<std::int64_t> AvERules::PriceOfActions(const Info& info, std::int32_t purchased, std::int32_t amount) {
  const auto count = static_cast<std::int64_t>(info.actionPointCosts.size());
  // Adds in 64 bits, since the sum of two large 32-bit numbers could overflow and slip past the
  // comparison.
  if (purchased < 0 || amount < 1 || std::int64_t{purchased} + amount > count) return {};
  std::int64_t price = 0;
  for (std::int32_t i = 0; i < amount; ++i) price += info.actionPointCosts[purchased + i];
  return price;
}

// ---- Islands

const AvE::NodeData* AvERules::FindStart(const AvE::InstanceData& instance) {
  return engine::Find(instance.nodes, NodeType::Start, &AvE::NodeData::type);
}

bool AvERules::IsInRange(const AvE::InstanceData& instance, const Difficulty* difficulty, HexPos from, HexPos to) {
  // The start island is checked before the difficulty, so its rule holds even if `difficulty` is
  // null. From other islands, null means out of range, and the radius itself is still in range.
  const AvE::NodeData* start = FindStart(instance);
  if (start && start->pos == from) return true;
  return difficulty && HexUtils::GetHexDistance(from, to) <= difficulty->playerAttackRadius;
}

// Bit i of adjMask stands for the direction HexDir i. Only the mask of `node` counts, so a path
// can lead to an island whose own mask doesn't lead back. The pointers refer to islands inside
// `instance`, and changes through them change the map.
std::vector<AvE::NodeData*> AvERules::LinkedNodes(AvE::InstanceData& instance, const AvE::NodeData& node) {
  std::vector<AvE::NodeData*> linked;
  for (int i = 0; i < static_cast<int>(HexDir::Count); ++i) {
    if (!(node.adjMask >> i & 1)) continue;
    AvE::NodeData* next = instance.NodeAt(HexUtils::GetHexCorner(node.pos, static_cast<HexDir>(i)));
    if (next && next->type != NodeType::Empty) linked.push_back(next);
  }
  return linked;
}

static void Reveal(AvE::NodeData& node, std::int32_t now) {
  // Islands that are already revealed, actionable or cleared keep their status and their first
  // timestamp, so callers may pass any island.
  if (node.status != NodeStatus::Hidden) return;
  node.status = NodeStatus::Revealed;
  node.revealedTS = now;
}

static std::int32_t RevealRadius(const AvERules::Info& info, NodeType type) {
  switch (type) {
    case NodeType::Tower: return info.towerRevealRadius;
    case NodeType::CombatPathReveal: return info.partialRevealRadius;
    default: return 0;
  }
}

void AvERules::MarkCleared(const Info& info, AvE::InstanceData& instance, AvE::NodeData& node, std::int32_t now) {
  if (node.status == NodeStatus::Cleared) return;
  // The status must change before the loop: paths usually lead back from a neighbor to `node`, and
  // Reveal skips it only because it is no longer hidden.
  node.status = NodeStatus::Cleared;
  node.clearedTS = now;
  for (AvE::NodeData* next : LinkedNodes(instance, node)) {
    if (next->status == NodeStatus::Cleared) continue;
    if (next->status != NodeStatus::Actionable) {
      next->status = NodeStatus::Actionable;
      next->actionableTS = now + 1;
    }
    // A hidden neighbor becomes actionable without passing through Reveal, so it gets its reveal
    // time here. One that was revealed earlier keeps its time.
    if (next->revealedTS == 0) next->revealedTS = now + 1;
    for (AvE::NodeData* behind : LinkedNodes(instance, *next)) Reveal(*behind, now + 2);
  }
  const std::int32_t radius = RevealRadius(info, node.type);
  if (radius <= 0) return;
  // Goes by distance, not by paths, and so reaches islands that no path connects.
  for (AvE::NodeData& other : instance.nodes) {
    if (HexUtils::GetHexDistance(node.pos, other.pos) <= radius) Reveal(other, now + 2);
  }
}

// ---- Rewards

AvERules::Tiers AvERules::RewardTiers(const Table<AvERewardConfig>& rewards, std::string_view aveConfigId) {
  Tiers tiers;
  for (const auto& [id, reward] : rewards) {
    // Rows without a minProgress above 0 aren't tiers, which leaves 0 free to mean "no tier" in
    // RewardTier.
    const bool isTier = reward.rewardsType == AvERewardConfig::RewardType::Alliance && reward.minProgress > 0;
    if (isTier && reward.aveId == aveConfigId) tiers.push_back(&reward);
  }
  std::ranges::stable_sort(tiers, {}, &AvERewardConfig::minProgress);
  return tiers;
}

std::int32_t AvERules::RewardTier(const Tiers& tiers, std::int32_t killedBosses) {
  const auto found = std::ranges::find_if(tiers, [&](const AvERewardConfig* tier) {
    // Both bounds are inclusive and -1 means no upper bound. Tiers may leave gaps, and a count in
    // a gap fits none.
    return killedBosses >= tier->minProgress && (tier->maxProgress == -1 || killedBosses <= tier->maxProgress);
  });
  return found == tiers.end() ? 0 : static_cast<std::int32_t>(found - tiers.begin()) + 1;
}

std::int32_t AvERules::NextRewardTier(const Tiers& tiers, std::int32_t killedBosses) {
  const std::int32_t next = RewardTier(tiers, killedBosses) + 1;
  // A count that fits no tier gives 1, even in a gap or with an empty list; -1 needs a count that
  // has reached the last tier.
  return next > 1 && next > static_cast<std::int32_t>(tiers.size()) ? -1 : next;
}

const AvERewardConfig* AvERules::FirstTimeRewards(const Table<AvERewardConfig>& rewards, std::string_view aveConfigId,
                                                  std::int32_t minProgress) {
  return rewards.FindFirst([&](const AvERewardConfig& reward) {
    return reward.rewardsType == AvERewardConfig::RewardType::FirstTime && reward.aveId == aveConfigId &&
           reward.minProgress == minProgress;
  });
}

std::vector<const AvE::AvEParticipantData*> AvERules::Ranking(const AvE::AvEData& run) {
  std::vector<const AvE::AvEParticipantData*> ranking;
  for (const auto& [uid, participant] : run.participants) ranking.push_back(&participant);
  // The sort is stable, so equal scores keep the order of `participants`. The rule for ties rests
  // on that order.
  std::ranges::stable_sort(ranking, std::greater(), &AvE::AvEParticipantData::score);
  return ranking;
}

std::int32_t AvERules::RankOf(const AvE::AvEData& run, std::int64_t uid) {
  const auto ranking = Ranking(run);
  const int index = engine::IndexOf(ranking, uid, &AvE::AvEParticipantData::uid);
  return index < 0 ? -1 : index + 1;
}

const AvE::RewardBracketConfig* AvERules::FindBracket(const AvE::AvETypeConfig& type, std::int32_t rank) {
  return engine::FindIf(type.rewardBrackets, [&](const AvE::RewardBracketConfig& bracket) {
    return rank >= bracket.minRank && (bracket.maxRank == -1 || rank <= bracket.maxRank);
  });
}

std::vector<RedeemerObject> AvERules::BracketBasedRewards(const std::vector<RedeemerObject>& rewards,
                                                          const AvE::RewardBracketConfig& bracket) {
  std::vector<RedeemerObject> modifiedRewards;
  for (const RedeemerObject& reward : rewards) {
    // Only the first modifier whose filter contains the reward applies, so the order of modifiers
    // matters.
    const AvE::RewardModifierConfig* modifier = engine::FindIf(
        bracket.rewardModifiers,
        [&](const AvE::RewardModifierConfig& each) { return engine::Contains(each.filter, reward.data); });
    if (!modifier) {
      modifiedRewards.push_back(reward);
    } else if (const std::int64_t quantity = reward.quantity + modifier->delta; quantity > 0) {
      // A delta of -5 turns 8 into 3, while a quantity of 5 would become 0 and the reward is left
      // out.
      modifiedRewards.push_back(reward.WithQuantity(quantity));
    }
  }
  return modifiedRewards;
}
