/*
 * Keeps a list of buffs for each player and answers queries on it. Connect loads the groups, the
 * catalog and the local player's buffs from the login data, in this order, since parsing a buff
 * uses the catalog. After that, push messages change the lists through Async, and Update marks
 * buffs whose time is over. Changes raise a counter that callers can compare to drop cached
 * results. Searches by id, type and parameters leave the matching to BuffLists.
 */
#include "client/sdk/rewards/BuffsManager.h"

#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/BuffLists.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

BuffsConfig::BuffsConfig(const engine::Json& data) {
  // If a name occurs twice, emplace keeps the first group.
  for (const auto& [name, group] : data["groupings"].Members()) groups.emplace(name, BuffGroup(group));
}

// ---- Buffs of players

Id BuffsManager::LocalUserId() { return Hub().LoginManager->LocalUserId(); }

const BuffList& BuffsManager::BuffsOf(Id uid) const {
  // Shared by players without a list, so that a query can return a reference without inserting an
  // entry into the map.
  static const BuffList none;
  const BuffList* buffs = engine::FindByKey(_activeBuffs, uid);
  return buffs ? *buffs : none;
}

const Buff* BuffsManager::GetBuffDetails(std::string_view id) const {
  return id.empty() ? nullptr : _db.GetBuffDetails(id);
}

BuffList BuffsManager::GetActiveBuffsForId(Id uid, std::string_view id, bool checkGroup) const {
  BuffList found;
  GetActiveBuffsForId(uid, id, found, checkGroup);
  return found;
}

void BuffsManager::GetActiveBuffsForId(Id uid, std::string_view id, BuffList& outBuffs, bool checkGroup) const {
  // The id is looked up in the catalog first, so a buff that is active but not in the catalog
  // isn't found.
  BuffLists::FindActive(BuffsOf(uid), GetBuffDetails(id), checkGroup, Time::Now(), outBuffs);
}

bool BuffsManager::HasActiveBuffForId(Id uid, std::string_view id, bool checkGroup) const {
  return !GetActiveBuffsForId(uid, id, checkGroup).empty();
}

BuffList BuffsManager::FindBuffs(Id uid, std::string_view type, FindParams findParams, std::string_view group) const {
  BuffList found;
  FindBuffs(uid, type, found, findParams, group);
  return found;
}

void BuffsManager::FindBuffs(Id uid, std::string_view type, BuffList& found, FindParams findParams,
                             std::string_view group) const {
  BuffLists::Find(BuffsOf(uid), type, findParams, group, found);
}

BuffList BuffsManager::FindBuffs(Id uid, std::string_view type, std::string_view paramKey, std::string_view paramValue,
                                 std::string_view group) const {
  BuffList found;
  FindBuffs(uid, type, paramKey, paramValue, found, group);
  return found;
}

void BuffsManager::FindBuffs(Id uid, std::string_view type, std::string_view paramKey, std::string_view paramValue,
                             BuffList& found, std::string_view group) const {
  // Without this, an empty value would demand that the parameter be unset, and buffs that set it
  // would drop out.
  if (paramKey.empty() || paramValue.empty()) return FindBuffs(uid, type, found, FindParams(), group);
  FindBuffs(uid, type, found, {{paramKey, paramValue}}, group);
}

static BuffList FilterByModes(BuffList buffs, std::span<const std::string> modes) {
  // `buffs` is a copy of the list, so erasing from it leaves the manager's own list as it is.
  std::erase_if(buffs, [modes](const auto& buff) { return !buff->IsAvailableForModes(modes); });
  return buffs;
}

BuffList BuffsManager::FindBuffsForModes(std::span<const std::string> modes, std::string_view type,
                                         FindParams findParams) const {
  return FilterByModes(FindBuffs(type, findParams), modes);
}

BuffList BuffsManager::FindBuffsForModes(Id uid, std::span<const std::string> modes, std::string_view type,
                                         std::string_view paramKey, std::string_view paramValue,
                                         std::string_view group) const {
  return FilterByModes(FindBuffs(uid, type, paramKey, paramValue, group), modes);
}

BuffList BuffsManager::GetDisplayableBuffs(Id uid) const {
  BuffList found = BuffsOf(uid);
  // Also hides buffs whose group isn't in the config. Expiry isn't checked here.
  std::erase_if(found, [&](const auto& buff) {
    const BuffGroup* group = engine::FindByKey(_config.groups, buff->group);
    return !group || !group->active_display;
  });
  return found;
}

// ---- Lists of buffs

std::int32_t BuffsManager::GetBuffAmount(const BuffList& buffs, float value, const SourceFilter& sourceFilter) {
  return buffs.empty() ? 0 : BuffLists::GetAmount(buffs, value, Time::Now(), sourceFilter);
}

std::vector<std::string> BuffsManager::GetBuffStrings(const BuffList& buffs) {
  std::vector<std::string> texts;
  for (const auto& buff : buffs) {
    if (buff->IsExpired()) continue;
    // This only warns. The text is still added, so the result has one entry for each unexpired
    // buff.
    if (buff->valueType != Buff::ValueType::String) {
      engine::log::Warning("Trying to get Buff String from a non String Buff Type: {}", buff->id);
    }
    texts.push_back(buff->valueStr);
  }
  return texts;
}

BuffList BuffsManager::ScaleBuffs(const BuffList& minList, float scalerValue) {
  BuffList scaled;
  for (const auto& buff : minList) {
    // Rounds down and drops what falls below one: at 0.4, a quantity of 5 becomes 2, while 2 gives
    // 0.8 and disappears. A NaN scaler drops everything, because the comparison fails.
    const float count = std::floor(static_cast<float>(buff->quantity) * scalerValue);
    if (count >= 1) scaled.push_back(buff->Instantiate(engine::Saturate<std::int32_t>(count)));
  }
  return scaled;
}

BuffList BuffsManager::RedeemersToBuffs(const std::vector<RedeemerItem>& redeems) const {
  BuffList buffs;
  for (const RedeemerItem& redeem : redeems) {
    // Unknown ids are logged and skipped, so the result can be shorter than `redeems` and its
    // indexes may not correspond.
    if (const Buff* definition = GetBuffDetails(redeem.Data)) {
      buffs.push_back(definition->Instantiate(redeem.Quantity));
    } else {
      engine::log::Error("RedeemersToBuffs found buff redeemer not in buff details!! Data={}", redeem.Data);
    }
  }
  return buffs;
}

// ---- Changes

BuffList BuffsManager::Read(const Json& list) const {
  BuffList buffs;
  // The catalog supplies data that the record lacks, so `_db` must be loaded before.
  for (const Json& buff : list.Items()) buffs.push_back(std::make_shared<Buff>(buff, "", &_db));
  return buffs;
}

// Adds a buff to the player's list. If it has sources, merges it into an existing buff with sources and the same id and
// expiry, if there is one.
void BuffsManager::Add(Id uid, std::shared_ptr<Buff> buff) {
  BuffList& buffs = _activeBuffs[uid];
  if (buff->sources && !buff->sources->empty()) {
    const auto existing =
        engine::FindIf(buffs, [&](const auto& other) { return other->sources && other->IsSameItem(*buff); });
    // Changes the shared record in place, so lists returned earlier see the new quantity too.
    if (existing) return existing->UpdateFromAdd(*buff);
  }
  buffs.push_back(std::move(buff));
}

// If `record` has no sources, removes one buff of the same quantity. Otherwise subtracts each source's quantity from
// the first buff that has this source. Returns the last buff changed, or null if something was not found.
std::shared_ptr<Buff> BuffsManager::Remove(Id uid, const Buff& record) {
  BuffList& buffs = _activeBuffs[uid];
  Buff::Sources sourcesLeft = record.sources ? *record.sources : Buff::Sources();
  for (std::size_t i = 0; i < buffs.size(); ++i) {
    // Holds its own reference, because erasing the entry below could otherwise destroy the buff
    // that is returned.
    const std::shared_ptr<Buff> buff = buffs[i];
    if (!buff->IsSameItem(record)) continue;
    if (!record.sources) {
      // The quantity must match exactly: a record of 4 doesn't reduce a buff of 5.
      if (buff->quantity != record.quantity) continue;
      buffs.erase(buffs.begin() + static_cast<std::ptrdiff_t>(i));
      return buff;
    }
    if (!buff->sources || buff->sources->empty()) continue;
    std::erase_if(sourcesLeft, [&](const auto& source) { return buff->UpdateFromRemove(source.first, source.second); });
    // Stepping back makes the loop visit the buff that moved into this place. At index 0 the
    // unsigned counter wraps around, and `++i` brings it back to 0.
    if (buff->sources->empty()) buffs.erase(buffs.begin() + static_cast<std::ptrdiff_t>(i--));
    if (sourcesLeft.empty()) return buff;
  }
  // Sources found on the way have been subtracted all the same. Null only says that a part was
  // missing.
  return nullptr;
}

// Replaces all buffs with the record's id, except for those known to come from other sources.
void BuffsManager::Replace(Id uid, const Buff& record) {
  for (auto& buff : _activeBuffs[uid]) {
    // If either side has no sources, there is nothing to compare, and the buff is replaced.
    const bool hasOtherSources = buff->sources && record.sources && *buff->sources != *record.sources;
    // Puts in a new record at the same position. Lists returned earlier keep the old one, unlike
    // after a merge in Add.
    if (buff->id == record.id && !hasOtherSources) buff = std::make_shared<Buff>(record);
  }
}

void BuffsManager::AddUserBuffs(Id uid, const Json& data) {
  _activeBuffs[uid].clear();
  for (auto& buff : Read(Dot::Array("buffs.activeBuffs", data))) Add(uid, std::move(buff));
  // Only raises the counter. OnBuffsUpdated isn't called, so its listeners can use this function
  // without setting off another round.
  ++_changes;
}

void BuffsManager::OnChange() {
  // Comes first, so that listeners who query again don't reuse results cached under the old count.
  ++_changes;
  engine::NotifyAll("BuffsManager.OnBuffsUpdated", OnBuffsUpdated);
}

void BuffsManager::Async(const std::string& message, const Json& payload) {
  const std::string lowerMessage = engine::ToLower(message);
  const Id uid = LocalUserId();
  if (lowerMessage == "add-buffs") {
    for (const auto& buff : Read(payload)) {
      // Passes a copy of the pointer, because the listeners below get the pushed record, even if
      // it was merged into another one.
      Add(uid, buff);
      ++_changes;
      engine::NotifyAll("BuffsManager.OnBuffAdded", OnBuffAdded, *buff);
    }
  } else if (lowerMessage == "remove-buffs") {
    for (const auto& buff : Read(payload)) {
      const std::shared_ptr<Buff> removed = Remove(uid, *buff);
      ++_changes;
      engine::NotifyAll("BuffsManager.OnBuffRemoved", OnBuffRemoved, removed.get());
    }
  } else if (lowerMessage == "update-buffs") {
    // Replacements have no event for each buff, only the common one after the whole message.
    for (const auto& buff : Read(payload)) Replace(uid, *buff);
  } else {
    // Other messages must not raise the counter or reach the listeners.
    return;
  }
  OnChange();
}

// Clears the id of each expired buff. Listeners may change the lists, so they are called afterwards.
void BuffsManager::Update() {
  _secondsUntilSweep -= Time::deltaTime();
  if (_secondsUntilSweep >= 0) return;
  // Restarts from 1 instead of catching up, so a long frame causes one sweep, not several.
  _secondsUntilSweep = 1;
  const std::int32_t now = Time::Now();
  int expiredCount = 0;
  for (const auto& [uid, buffs] : _activeBuffs) {
    for (const auto& buff : buffs) {
      // A buff with expiry 100 is kept at 100 and marked at 101. The empty id also keeps later
      // sweeps from reporting the same buff again.
      if (!buff->hasDuration || buff->id.empty() || buff->expiry < 1 || buff->expiry >= now) continue;
      buff->id.clear();
      ++expiredCount;
    }
  }
  // Calls the listeners once for each expired buff, so three that end in the same sweep cause
  // three calls.
  for (; expiredCount > 0; --expiredCount) OnChange();
}

// ---- Sessions

void BuffsManager::Connect() {
  LoadTimeProfiler::SegBegin("BuffsManager.Connect");
  const Json& login = Hub().LoginManager->LoginData();
  cdn = Dot::String("buffs_cdn", login);
  _config = BuffsConfig(login["buffs_config"]);
  _db = BuffsDB(login["buffs_set"]);
  engine::NotifyAll("BuffsManager.OnBuffDataAvailable", OnBuffDataAvailable, _db);
  AddUserBuffs(LocalUserId(), login);
  LoadTimeProfiler::SegEnd("BuffsManager.Connect");
  SetState(SubSystemState::Connected);
}

void BuffsManager::Disconnect(bool) {
  SetState(SubSystemState::Disconnected);
  _activeBuffs.clear();
  _db.Clear();
  // OnBuffsUpdated isn't called here, so the counter is what tells callers that the lists are
  // gone. The groups and `cdn` stay until the next Connect.
  ++_changes;
}

}  // namespace Hux::Zentro
