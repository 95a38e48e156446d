/*
 * Turns the backend's JSON into the player's levels, tables of sublevels, milestones and a queue
 * of pending level-ups, and answers queries about them. Login data and replies to "sync" both pass
 * through OnFetch, while "level-up" messages pass through OnLevelUp. Either way new levels end in
 * UpdateLevels, which replaces the status as a whole and then tells the listeners. Status and
 * queue outlive a disconnect and are dropped only when Connect finds another player.
 */
#include "client/sdk/rewards/LevelRewardsManager.h"

#include <algorithm>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

// ---- Records

static std::int32_t ReadNonNegative(const char* name, const engine::Json& table) {
  // Raises negative numbers to 0, so -5 becomes 0 and levels and thresholds never drop below zero.
  return std::max(Dot::Integer(name, table), 0);
}

// Any data counts as enabled, even a table without categories; only a default-constructed status
// is disabled.
LevelRewardsStatus::LevelRewardsStatus(const engine::Json& data) : IsEnabled(true) {
  for (const auto& [name, type] : data.Members()) {
    Types.push_back({.Name = std::string(name),
                     .Level = ReadNonNegative("last_awarded_level", type),
                     .NextResourceThreshold = ReadNonNegative("nextLevelXp", type),
                     .PreviousResourceThreshold = ReadNonNegative("prevLevelXp", type)});
  }
  // Must follow the loop, because GetLevel searches Types. Without an "xp" category this gives 0.
  Level = GetLevel(DefaultCategory);
}

// The result points into Types, so don't keep it across an update, which replaces the whole
// status.
const LevelRewardsType* LevelRewardsStatus::GetLevelRewardsType(std::string_view typeName) const {
  return engine::Find(Types, typeName, &LevelRewardsType::Name);
}

std::int32_t LevelRewardsStatus::GetLevel(std::string_view typeName) const {
  const LevelRewardsType* type = GetLevelRewardsType(typeName);
  return type ? type->Level : 0;
}

// Works in two passes: first collects the entries, then walks them in groups of one main level and
// the sublevels behind it. The second pass needs the full list, since a group's upper threshold
// comes from the main level that follows it.
std::vector<SublevelData> SublevelData::Read(const engine::Json& list) {
  std::vector<SublevelData> levels;
  for (const engine::Json& level : list.Items()) {
    // Entries that are not tables leave no gap, so a position in the result can differ from the
    // position in the backend's list.
    if (!level.IsTable()) continue;
    levels.push_back({.LevelIndex = Dot::Integer("level", level),
                      .IsSublevel = Dot::Bool("isSublevel", level),
                      .CurrentRequiredXP = ReadNonNegative("requiredXp", level)});
  }
  std::int32_t realLevel = 0, startXp = 0;  // level and minimum XP of the group that begins at `first`
  for (auto first = levels.begin(); first != levels.end();) {
    // Only a list that starts with sublevels has a group without a main level; that group keeps
    // real level 0 and start XP 0.
    if (!first->IsSublevel) {
      ++realLevel;
      startXp = first->CurrentRequiredXP;
    }
    // Searching from `first + 1` puts at least one entry in each group, so the outer loop always
    // moves on.
    const auto next = std::find_if(first + 1, levels.end(), [](const auto& level) { return !level.IsSublevel; });
    const bool isLast = next == levels.end();
    // The main level is not counted: a main level with two sublevels spans 3 entries and gives 3 -
    // 1 = 2.
    const auto sublevels = static_cast<std::int32_t>(next - first) - (first->IsSublevel ? 0 : 1);
    // Moves `first` on to `next`, which is also the step of the outer loop.
    for (; first != next; ++first) {
      first->RealLevel = realLevel;
      first->TotalSublevelNum = sublevels;
      // With main levels at 0, 100 and 250 XP, the groups get the ranges 0 to 100 and 100 to 250.
      // The last has no successor to read, so it gets 0 to 250, ending at its own start.
      first->NextResourceThreshold = isLast ? startXp : next->CurrentRequiredXP;
      first->PreviousResourceThreshold = isLast ? 0 : startXp;
    }
  }
  return levels;
}

LevelUpNode::LevelUpNode(const engine::Json& data)
    : Rewards(Dot::List<RedeemerItem>("prizes", data)),
      NewLevel(Dot::Integer("newLevel", data)),
      Category(Dot::String("category", data)),
      IsSublevel(Dot::Bool("isSublevel", data)) {}

LevelMilestone::LevelMilestone(const engine::Json& data)
    : tag(Dot::String("tag", data)), category(Dot::String("category", data)), level(Dot::Integer("level_num", data)) {
  // Stays empty without a reward table, and FirstMilestone then passes over the milestone.
  if (data["redeemer"].IsTable()) redeemer.emplace(data["redeemer"]);
}

// ---- Queries

std::optional<LevelUpNode> LevelRewardsManager::GetNextLevelUp(std::string_view typeName) {
  // The queue is sorted by level, so the first match is the lowest pending level of this category.
  const auto found = std::ranges::find(LevelUpQueue, typeName, &LevelUpNode::Category);
  if (found == LevelUpQueue.end()) return {};
  // Move the node out before erasing, because erase invalidates `found`.
  std::optional<LevelUpNode> node = std::move(*found);
  LevelUpQueue.erase(found);
  return node;
}

// The pointer holds until a fetch brings new level data, which clears the map.
const std::vector<SublevelData>* LevelRewardsManager::GetStaticLevelDataList(std::string_view category) const {
  return engine::FindByKey(_staticLevelData, category);
}

const SublevelData* LevelRewardsManager::GetStaticLevelData(std::string_view category, std::int32_t levelIndex) const {
  const std::vector<SublevelData>* levels = GetStaticLevelDataList(category);
  // `levelIndex` is a position in the list, not the backend's LevelIndex. Negative values, the end
  // of the list and unknown categories all give null.
  const bool exists = levels && levelIndex >= 0 && levelIndex < std::ssize(*levels);
  return exists ? &(*levels)[levelIndex] : nullptr;
}

// Shared search behind the GetMilestoneRedeemerLevel overloads. It follows the order in which the
// backend listed the milestones, which are not sorted here.
std::int32_t LevelRewardsManager::FirstMilestone(std::string_view category, std::int32_t ignoreLevel,
                                                 const std::function<bool(const RedeemerItem&)>& matches) const {
  if (category.empty()) category = LevelRewardsStatus::DefaultCategory;
  const LevelMilestone* found = engine::FindIf(_milestones, [&](const LevelMilestone& milestone) {
    // Test `redeemer` first, since `matches` gets the dereferenced value. The level comparison is
    // strict: passing the level found last continues the search behind it.
    return milestone.redeemer && milestone.category == category && milestone.level > ignoreLevel &&
           matches(*milestone.redeemer);
  });
  return found ? found->level : -1;
}

std::int32_t LevelRewardsManager::GetMilestoneRedeemerLevel(std::string_view redeemerType, std::int32_t quantity,
                                                            std::string_view category) const {
  // Ignoring level -1 lets milestones from level 0 upwards match.
  return FirstMilestone(category, -1, [&](const RedeemerItem& reward) {
    return reward.Type == redeemerType && reward.Quantity == quantity;
  });
}

std::int32_t LevelRewardsManager::GetMilestoneRedeemerLevel(std::string_view redeemerType, std::string_view dataType,
                                                            std::int32_t quantity, std::string_view category,
                                                            std::int32_t ignoreLevel) const {
  return FirstMilestone(category, ignoreLevel, [&](const RedeemerItem& reward) {
    return reward.Type == redeemerType && reward.Data == dataType && reward.Quantity == quantity;
  });
}

std::int32_t LevelRewardsManager::GetMilestoneRedeemerLevel(std::string_view redeemerType, std::string_view dataType,
                                                            std::string_view category, std::int32_t ignoreLevel) const {
  return FirstMilestone(category, ignoreLevel, [&](const RedeemerItem& reward) {
    return reward.Type == redeemerType && reward.Data == dataType;
  });
}

// ---- Data from the backend

// If the player has changed, drops the old levels and pending level-ups.
void LevelRewardsManager::Connect() {
  const LoginManager& login = *Hub().LoginManager;
  // The same player connecting again keeps levels and queue, so level-ups not shown yet survive a
  // lost connection.
  if (engine::SetIfChanged(_owner, login.LocalUserId())) {
    _status = {};
    Level = 0;
    LevelUpQueue.clear();
  }
  // Runs before the state changes, so the levels are in place once the manager counts as
  // connected.
  if (login.LoginData()["levelrewards"].IsTable()) OnFetch("", login.LoginData());
  SetState(SubSystemState::Connected);
}

void LevelRewardsManager::Disconnect(bool) {
  // Afterwards the ad events are empty; the initial value of 5 does not return.
  _milestones.clear();
  _adEvents.clear();
}

// Level tables, ad events and levels are replaced only if `data` has them, but milestones are
// cleared on every successful fetch. An error leaves everything as it was.
void LevelRewardsManager::OnFetch(const std::string& error, const Json& data) {
  if (!error.empty()) {
    engine::log::Info("ExecuteLevelRewardsFetchStatus Error: {}", error);
    return engine::log::Error("Error Fetching Level Rewards: {}", error);
  }
  if (const Json& categories = data["levelData"]; categories.IsTable()) {
    _staticLevelData.clear();
    for (const auto& [name, levels] : categories.Members())
      _staticLevelData[std::string(name)] = SublevelData::Read(levels);
  }
  if (const Json& events = data["ad_events"]; events.IsList()) ReadAdEvents(events);
  _milestones.clear();
  for (const Json& milestone : data["levelrewards_milestones"].Items()) _milestones.emplace_back(milestone);
  // Comes last, so that listeners already find the new milestones and ad events.
  if (const Json& levels = data["levelrewards"]; levels.IsTable()) UpdateLevels(levels);
}

void LevelRewardsManager::ReadAdEvents(const Json& events) {
  _adEvents.clear();
  for (std::size_t i = 0; i < events.Size(); ++i) {
    const std::string key = std::to_string(i);
    const std::int32_t level = Dot::Integer(key, events, -1);
    // Reading again with another default tells a genuine -1, which gives -1 twice, from an
    // unreadable value, which gives -1 and then 0. Only the latter is logged.
    if (level == -1 && Dot::Integer(key, events) == 0) {
      engine::log::Error("[LevelRewards] Can not parse Level Ad Events value [{}] = {}", i, events[i].ToText());
    }
    // Unreadable entries are stored too, so positions match the backend's list: 3, "8", "x"
    // becomes 3, 8, -1.
    _adEvents.push_back(level);
  }
}

void LevelRewardsManager::PrintHashTable(std::string_view title, const Json& data) {
  engine::log::Info("******[LevelRewardsManager] {} data.Count={}", title, data.Size());
  for (const auto& [key, value] : data.Members()) engine::log::Info("      Entry: {} : {}", key, value.ToText());
}

void LevelRewardsManager::UpdateLevels(const Json& levels) {
  _status = LevelRewardsStatus(levels);
  // Set before the notification, so a listener that reads Level sees the same value as in the
  // status.
  Level = _status.Level;
  engine::NotifyAll("LevelRewardsManager.OnLevelChange", OnLevelChange, _status);
}

void LevelRewardsManager::Async(const std::string& message, const Json& payload) {
  // Messages match in any case, so "Level-Up" works too; unknown ones are ignored.
  const std::string lowerMessage = engine::ToLower(message);
  if (lowerMessage == "sync") {
    Hub().ApiEndPoint()->Post("/levelrewards/fetch", {{"api", 1}},
                              Action<const std::string&, const Json&>(this, &LevelRewardsManager::OnFetch));
  } else if (lowerMessage == "level-up") {
    // The payload may be a table or text that holds JSON. OnLevelUp ignores whatever does not turn
    // out to be a table.
    OnLevelUp(payload.IsText() ? JSON::Parse(payload.Text()) : payload);
  }
}

void LevelRewardsManager::OnLevelUp(const Json& payload) {
  if (!payload.IsTable()) return;
  LevelUpQueue.emplace_back(payload);
  // A stable sort keeps level-ups with equal levels in order of arrival, across all categories.
  std::ranges::stable_sort(LevelUpQueue, {}, &LevelUpNode::NewLevel);
  if (const Json& levels = payload["levelrewards"]; levels.IsTable()) {
    UpdateLevels(levels);
  } else {
    // The levels are unchanged, but listeners still have to learn that the queue has grown.
    engine::NotifyAll("LevelRewardsManager.OnLevelChange", OnLevelChange, _status);
  }
  // Reports the default category's level after the update, not the payload's `newLevel`.
  Telemetry::TrackLevelUp(Level);
}

}  // namespace Hux::Zentro
