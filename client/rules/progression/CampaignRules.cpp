/*
 * Keeps track of stars per node and derives from them which nodes are open and what they pay.
 * RecordStars writes the new stars to `state` and the previous ones to `ostate`; node states
 * follow the shown stars until MarkStarsShown drops the old entry. Rewards for a battle depend on
 * the stars before and after it. Daily rewards depend on `state` alone, with collectTime and
 * collectAmount limiting how much can be collected before the next refresh.
 */
#include "client/rules/progression/CampaignRules.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <utility>

#include "client/core/runtime/Time.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/FactionSwap.h"
#include "client/rules/region/BuildingRules.h"
#include "engine/core/Log.h"

using Goods = CampaignRules::Goods;

namespace {

std::int32_t ValueOrZero(const Table<std::int32_t>& table, std::string_view nid) {
  const std::int32_t* count = table.Find(nid);
  return count ? *count : 0;
}

// Rebuilds the table without the entry. If there is none, the table stays untouched and the result
// is false.
bool RemoveFrom(Table<std::int32_t>& table, std::string_view nid) {
  if (!table.Find(nid)) return false;
  Table<std::int32_t> remaining;
  for (const auto& [key, count] : table) {
    if (key != nid) remaining.Add(key, count);
  }
  table = std::move(remaining);
  return true;
}

bool IsToken(const RedeemerObject& entry) { return entry.type == "res" && entry.data == "camp"; }

// Sums the daily rewards of nodes with exactly three stars. Stars count here as soon as they are
// recorded, even if the player has not seen them yet.
Goods DailyRewards(const CampaignData& data) {
  Goods goods;
  for (const auto& [nid, node] : RulesFacade::Instance().rules->CampaignConfig) {
    if (ValueOrZero(data.state, nid) != CampaignRules::kAllStars) continue;
    std::ranges::move(CampaignRules::ReadRewards(node.rewardDaily), std::back_inserter(goods));
  }
  return RedeemerObject::Flatten(goods);
}

std::int64_t TotalQuantity(const Goods& goods) {
  std::int64_t sum = 0;
  for (const RedeemerObject& entry : goods) sum += entry.quantity;
  return sum;
}

}  // namespace

std::int32_t CampaignRules::StarsOf(const CampaignData& data, std::string_view nid) {
  return ValueOrZero(data.state, nid);
}

// While an old entry exists it wins: after a first victory with 2 stars this returns 0 until
// MarkStarsShown is called.
std::int32_t CampaignRules::ShownStarsOf(const CampaignData& data, std::string_view nid) {
  const std::int32_t* oldStars = data.ostate.Find(nid);
  return oldStars ? *oldStars : StarsOf(data, nid);
}

CampaignRules::NodeState CampaignRules::GetNodeState(const CampaignData& data, const CampaignMap& map,
                                                     std::string_view nid, const PlayerFacts& player) {
  // Checked first, so a won node stays completed whatever buildings the player has now. Missing
  // buildings are reported before unwon parents.
  if (ShownStarsOf(data, nid) != 0) return NodeState::Completed;
  const CampaignMap::Chapter* chapter = map.ChapterOf(nid);
  if (chapter && !BuildingRules::HasBuildings(*chapter->config, player)) return NodeState::RequirementLocked;
  const auto& parents = map.ParentsOf(nid);
  const auto isWon = [&](const CampaignConfig* parent) { return ShownStarsOf(data, parent->id) != 0; };
  // One won parent is enough, and a node without parents is open from the start.
  return parents.empty() || std::ranges::any_of(parents, isWon) ? NodeState::Available : NodeState::Locked;
}

bool CampaignRules::IsChapterFinished(const CampaignData& data, const CampaignChapterConfig& chapter) {
  // A chapter without a last node never counts as finished.
  return !chapter.last.empty() && ShownStarsOf(data, chapter.last) != 0;
}

void CampaignRules::RecordStars(CampaignData& data, std::string_view nid, std::int32_t stars) {
  const std::int32_t* savedStars = data.state.Find(nid);
  const std::int32_t oldStars = savedStars ? *savedStars : 0;
  if (savedStars && oldStars >= stars) return;
  data.state[std::string(nid)] = stars;
  data.ostate[std::string(nid)] = oldStars;
  // Zero means never collected. A time of 1 lies so far in the past that the next refresh is long
  // over.
  if (data.collectTime == 0) data.collectTime = 1;
}

bool CampaignRules::MarkStarsShown(CampaignData& data, std::string_view nid) { return RemoveFrom(data.ostate, nid); }

void CampaignRules::RemoveStars(CampaignData& data, std::string_view nid) {
  // Both entries have to go. A leftover old entry would still be returned by ShownStarsOf.
  RemoveFrom(data.ostate, nid);
  RemoveFrom(data.state, nid);
}

// ---- Rewards

Goods CampaignRules::ParseRewards(const std::string& rewards, std::string_view faction) {
  return FactionSwap::ForFaction(RedeemerObject::Flatten(ReadRewards(rewards)), faction, {});
}

Goods CampaignRules::ReadRewards(const std::string& rewards) {
  if (rewards.empty()) return {};
  // A malformed string is logged and yields nothing, so the rewards of other rows still get
  // through.
  try {
    return RedeemerObject::FromRedeemerString(rewards);
  } catch (const std::exception&) {
    engine::log::Info("addRewards invalid redeemer={}", rewards);
    return {};
  }
}

Goods CampaignRules::RewardsForStars(const CampaignConfig& node, std::int32_t oldStars, std::int32_t newStars,
                                     std::string_view faction) {
  Goods goods;
  const auto add = [&](const std::string& rewards) {
    std::ranges::move(ReadRewards(rewards), std::back_inserter(goods));
  };
  // Each threshold between the old and new stars pays once. Going from 0 to 2 pays the first-time,
  // one-star and two-star rewards; from 1 to 3 pays those for two and three.
  if (oldStars == 0 && newStars >= 1) add(node.rewardFirstTime);
  if (oldStars <= 0 && newStars >= 1) add(node.reward1Star);
  if (oldStars <= 1 && newStars >= 2) add(node.reward2Star);
  if (oldStars <= 2 && newStars == kAllStars) {
    add(node.reward3Star);
  } else if (oldStars == kAllStars) {
    add(node.rewardReplay);
  }
  return FactionSwap::ForFaction(RedeemerObject::Flatten(goods), faction, {});
}

// ---- Daily rewards

std::int32_t CampaignRules::DailyAmount(const CampaignData& data) {
  return static_cast<std::int32_t>(TotalQuantity(DailyRewards(data)));
}

// Returns the player's first local midnight after the last collection, shifted by an offset from the rules.
std::int64_t CampaignRules::NextRefresh(const CampaignData& data, const PlayerFacts& player) {
  // The remainder is the number of seconds since the player's local midnight. Without an offset,
  // collecting 10 seconds after midnight gives a refresh 86400 - 10 = 86390 seconds later.
  const std::int64_t last = data.collectTime;
  return last + BalanceDataFacade::Instance().global_values().CampaignCollectLocalTimeOffset +
         Hux::Time::kSecondsPerDay - (last + player.Timezone()) % Hux::Time::kSecondsPerDay;
}

std::int32_t CampaignRules::AvailableAmount(const CampaignData& data, const PlayerFacts& player, std::int64_t now) {
  // Before the refresh, the amount already collected is subtracted: 75 a day with 50 taken leaves
  // 25. RemoveStars can make this negative, which CanCollect treats as nothing.
  return DailyAmount(data) - (now >= NextRefresh(data, player) ? 0 : data.collectAmount);
}

bool CampaignRules::CanCollect(const CampaignData& data, const PlayerFacts& player, std::int64_t now) {
  return now >= NextRefresh(data, player) || AvailableAmount(data, player, now) > 0;
}

Goods CampaignRules::Collect(CampaignData& data, const PlayerFacts& player, std::int64_t now) {
  if (!CanCollect(data, player, now)) throw std::runtime_error("collecting too early");
  // Both values depend on collectTime and collectAmount, so they must be read before these are
  // overwritten below.
  const std::int32_t available = AvailableAmount(data, player, now);
  const bool isRefreshed = now >= NextRefresh(data, player);
  Goods goods = DailyRewards(data);
  std::int64_t amount = 0;
  for (RedeemerObject& entry : goods) {
    if (!IsToken(entry)) continue;
    // Adds the full quantity before it may be reduced. Storing the 25 paid instead of the full 75
    // would make 50 available again.
    amount += entry.quantity;
    if (!isRefreshed) entry.quantity = available;
  }
  data.collectTime = now;
  data.collectAmount = static_cast<std::int32_t>(amount);
  return goods;
}
