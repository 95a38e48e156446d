/*
 * Keeps the chests, tokens and fragments that the backend sends, and passes on draws, free claims
 * and links. OnData takes the full data and Async the small changes; both go through the Apply
 * overloads, which write the state first and call the listeners last. _sets keeps the chests by
 * group, and _boxes is an index by chest name that is rebuilt from it. Draws and claims go through
 * _api, so Initialize must run before them, and their replies go only to the caller. A link is
 * first resolved to a chest and then handed to a callback in _config.
 */
#include "client/sdk/goods/GachaManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/assets/download/Cache.h"
#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/URLManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

// A token without an entry counts as 0, and looking it up does not add it to the map.
std::int32_t CountOf(const GachaManager::Counts& counts, std::string_view token) {
  const std::int32_t* count = engine::FindByKey(counts, token);
  return count ? *count : 0;
}

}  // namespace

// ---- For the hub

void GachaManager::Initialize(const Config& config) {
  AutoRefreshingManager::Initialize(config);
  _config = config.GachaConfig;
  _api.emplace(*Hub().ApiEndPoint());
  // _api is already set here, so without a URL manager the draws still work and only the links are
  // missing.
  if (!Hub().URLManager) return;
  URLManager& urls = *Hub().URLManager;
  urls.Register("/gacha/pick/:type/:data",
                [this](const URLRequest& request) { OpenFromLink(request, /*toPick=*/true); });
  urls.Register("/gacha/store/:type/:data",
                [this](const URLRequest& request) { OpenFromLink(request, /*toPick=*/false); });
  // This path names no chest, so OpenFromLink passes null on to the store.
  urls.Register("/gacha/store", [this](const URLRequest& request) { OpenFromLink(request, /*toPick=*/false); });
  urls.Register("/gacha/claimfree/:type/:data", {this, &GachaManager::ClaimFromLink});
}

void GachaManager::Clear() {
  _boxes.clear();
  _sets.clear();
  _categories.clear();
  _tokens.clear();
  _fragments.clear();
}

// Clears first because OnData merges into the containers instead of replacing them: a group or
// token that is missing from the new data would otherwise survive from the earlier session.
void GachaManager::Connect() {
  Clear();
  AutoRefreshingManager::Connect();
}

// Empties the data with or without a logout, and calls none of the Changed actions.
void GachaManager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  Clear();
  SetState(SubSystemState::Disconnected);
}

void GachaManager::OnData(const Json& data, Action<bool> callback) {
  {
    // The inner block ends the life of the segment before the callback runs, which keeps the
    // callback out of the measured time.
    const LoadTimeProfiler::Segment segment("GachaManager.OnData");
    // Missing data counts as 1, while 0 or a negative number leaves the former limit in place.
    if (const std::int32_t spins = Dot::Integer("maxspins", data, 1); spins > 0) _maxSpins = spins;
    for (const auto& [key, table] : data["categories"].Members()) {
      if (!table.IsTable()) continue;
      // Stored under the name inside the table, not under its key: {"x": {"name": "goods"}} is
      // found as "goods".
      if (GachaCategory category(table); category.IsValid()) _categories.insert_or_assign(category.Name, category);
    }
    // Categories come before the groups and groups before the counts, so that a listener to
    // GroupsChanged can look up the new categories, and a listener to TokensChanged the new
    // chests.
    Apply(Dot::IndexedList<GachaGroup>("groups", data));
    Apply(Dot::List<GachaTokenCount>("tokens", data), _tokens, TokensChanged);
    Apply(Dot::List<GachaTokenCount>("fragments", data), _fragments, FragmentsChanged);
  }
  callback(true);
}

void GachaManager::Async(const std::string& message, const Json& payload) {
  if (!payload.IsTable()) return;
  // Upper and lower case do not matter, so "FREE" works like "free". Other actions are ignored.
  const std::string action = engine::ToLower(message);
  if (action == "token") Apply(Dot::List<GachaTokenCount>("changes", payload), _tokens, TokensChanged);
  if (action == "fragment") Apply(Dot::List<GachaTokenCount>("changes", payload), _fragments, FragmentsChanged);
  if (action == "free") Apply(Dot::List<GachaFreeTimeChange>("changes", payload));
}

// Groups that are not in the update keep their chests.
void GachaManager::Apply(std::vector<GachaGroup> groups) {
  if (groups.empty()) return;
  std::vector<std::string> names;
  for (GachaGroup& group : groups) {
    for (const auto& box : group.Set.Boxes) {
      const std::pair<bool, const std::string*> pictures[] = {{box->BackgroundOnCDN, &box->BackgroundImage},
                                                              {box->OpenOnCDN, &box->OpenImage},
                                                              {box->ClosedOnCDN, &box->ClosedImage},
                                                              {box->TokenImageOnCDN, &box->TokenImage}};
      for (const auto& [isOnCDN, picture] : pictures) {
        if (isOnCDN && !picture->empty()) Cache::Precache(*picture);
      }
    }
    names.push_back(group.Name);
    // A known group is replaced where it stands, because the order of _sets decides which chest
    // GetBoxForToken finds first. Callers that still hold a chest of the former set keep that
    // older object, which gets no further updates.
    const auto oldSet = std::ranges::find(_sets, group.Name, &GachaSet::Group);
    if (oldSet == _sets.end()) {
      _sets.push_back(std::move(group.Set));
    } else {
      *oldSet = std::move(group.Set);
    }
  }
  // Rebuilt from all sets, since a replaced set may have lost chests. try_emplace keeps the first
  // entry, so if two groups have a chest of the same name, GetBox returns the one from the earlier
  // group. The keys are views of the names inside the chests that the entries hold.
  _boxes.clear();
  for (const GachaSet& set : _sets) {
    for (const auto& box : set.Boxes) _boxes.try_emplace(box->Name, box);
  }
  if (GroupsChanged) GroupsChanged(names);
}

// The counters are new totals, not differences. With shell at 3 and lost at 9, a push of shell 1
// stores 1, leaves lost at 9, and tells the listeners only about shell. If a token comes twice,
// the last count wins.
void GachaManager::Apply(const std::vector<GachaTokenCount>& counters, Counts& counts,
                         const Action<const Counts&>& changed) {
  Counts updates;
  for (const GachaTokenCount& counter : counters) counts[counter.Name] = updates[counter.Name] = counter.Count;
  if (!updates.empty() && changed) changed(updates);
}

void GachaManager::Apply(const std::vector<GachaFreeTimeChange>& changes) {
  std::vector<GachaBoxPtr> changedBoxes;
  for (const GachaFreeTimeChange& change : changes) {
    const GachaSet* set = GetGachaSet(change.Group);
    if (!set) continue;
    const auto box = engine::Find(set->Boxes, change.Box, [](const auto& each) { return each->Name; });
    if (!box) continue;
    // Changes the chest itself, which _boxes and callers share, so a GachaBoxPtr fetched earlier
    // shows the new time too.
    box->FreeTime = change.FreeTime;
    changedBoxes.push_back(box);
  }
  if (!changedBoxes.empty() && FreeTimesChanged) FreeTimesChanged(changedBoxes);
}

// ---- Chests

const GachaSet* GachaManager::GetGachaSet(std::string_view group) const {
  // The result points into _sets, so look it up again after an update of the groups instead of
  // keeping it.
  return engine::Find(_sets, group, &GachaSet::Group);
}

const GachaCategory* GachaManager::GetGachaCategory(std::string_view name) const {
  return engine::FindByKey(_categories, name);
}

GachaBoxPtr GachaManager::GetBox(std::string_view name) const { return engine::FindByKey(_boxes, name); }

GachaBoxPtr GachaManager::GetBoxForToken(std::string_view token) const {
  for (const GachaSet& set : _sets) {
    for (const auto& box : set.Boxes) {
      if (box->Token == token) return box;
    }
  }
  return nullptr;
}

GachaBoxPtr GachaManager::GetBoxFromType(std::string_view type, std::string_view data) const {
  // Without this check, an empty token would match the first chest that has no token.
  if (type.empty() || data.empty()) return nullptr;
  if (type == "token") return GetBoxForToken(data);
  if (type == "box") return GetBox(data);
  engine::log::Warning("Unknown Gacha CallToAction Type {}", type);
  return nullptr;
}

std::string GachaManager::ToString() const {
  std::string text = fmt::format("\n\tGroups: {}", _sets.size());
  for (const GachaSet& set : _sets) text += fmt::format("\n\t\t{} {}", set.Group, set.ToString());
  text += fmt::format("\n\tCategories: {}", _categories.size());
  for (const auto& [name, category] : _categories) text += fmt::format("\n\t\t{} {}", name, category.Items.size());
  for (const auto& [label, counts] : {std::pair("Tokens", &_tokens), std::pair("Fragments", &_fragments)}) {
    text += fmt::format("\n\t{}: {}", label, counts->size());
    for (const auto& [token, count] : *counts) text += fmt::format("\n\t\t{} {}", token, count);
  }
  return text;
}

// ---- Tokens

std::int32_t GachaManager::GetTokenCount(std::string_view token) const {
  return token.empty() ? TotalTokens() : CountOf(_tokens, token);
}

std::int32_t GachaManager::GetFragmentCount(std::string_view token) const {
  return token.empty() ? TotalFragments() : CountOf(_fragments, token);
}

// Goes through the chests, not through the counts. With shell at 3 and two chests that take it,
// the total is 6, and a token that no chest takes adds nothing. An empty group is not the same as
// null: it selects only chests whose group is empty.
std::int32_t GachaManager::Total(const Counts& counts, const std::string_view* group) const {
  std::int32_t total = 0;
  for (const GachaSet& set : _sets) {
    for (const auto& box : set.Boxes) {
      if (!box->Token.empty() && (!group || box->Group == *group)) total += CountOf(counts, box->Token);
    }
  }
  return total;
}

// Skips chests whose text is empty, so a later chest with the same token can supply it. textOf is
// a plain function pointer, so the lambdas passed here cannot capture anything.
std::string GachaManager::FindTokenText(std::string_view token, std::string (*textOf)(const GachaBox&)) const {
  for (const GachaSet& set : _sets) {
    for (const auto& box : set.Boxes) {
      if (box->Token != token) continue;
      if (std::string text = textOf(*box); !text.empty()) return text;
    }
  }
  return {};
}

std::string GachaManager::GetTokenTexture(std::string_view token) const {
  return FindTokenText(token, [](const GachaBox& box) { return box.TokenImage; });
}
std::string GachaManager::GetTokenLabel(std::string_view token) const {
  return FindTokenText(token, [](const GachaBox& box) { return box.DisplayName; });
}
std::string GachaManager::GetFragmentTexture(std::string_view token) const {
  return FindTokenText(token, [](const GachaBox& box) { return box.FragmentImage; });
}
std::string GachaManager::GetFragmentLabel(std::string_view token) const {
  // The fallback applies within each chest: a display name on the first chest wins over a fragment
  // name on a later one.
  return FindTokenText(
      token, [](const GachaBox& box) { return box.FragmentName.empty() ? box.DisplayName : box.FragmentName; });
}

// ---- Drawing

void GachaManager::PickFromBox(std::string_view group, std::string_view box, std::string_view payment,
                               std::int32_t spins, const OnPick& onComplete) {
  const GachaSet* set = GetGachaSet(group);
  if (!set) {
    const std::string error = fmt::format("Requested a pick on an unknown group: {}", group);
    Debug::LogError(error);
    return onComplete(error, nullptr);
  }
  const auto found = engine::Find(set->Boxes, box, [](const auto& each) -> std::string_view { return each->Name; });
  // An unknown chest goes on as null, and the other overload reports it.
  PickFromBox(found.get(), payment, spins, onComplete);
}

void GachaManager::PickFromBox(const GachaBox* box, std::string_view payment, std::int32_t spins,
                               const OnPick& onComplete) {
  if (!box) {
    Debug::LogError("Requested a pick on an null box");
    return onComplete("Requested a pick on an null box", nullptr);
  }
  // Written before the request is sent, because the box pointer may no longer be valid when the
  // reply arrives. The callback below captures copies of this text and of onComplete, but neither
  // the chest nor the manager.
  const auto cannotAfford = fmt::format("Couldn't afford the Gacha Spin {}-{}", box->ToString(), payment);
  _api->PickFromBox(*box, payment, spins, [=](const std::string& error, const Json& result) {
    if (!result.IsTable()) {
      engine::log::Warning("Server responded with error to Gacha Pick: '{}'", error);
      return onComplete(error, nullptr);
    }
    // Lives only until the callback returns, so onComplete must copy what it wants to keep.
    const GachaPickResult pick(result);
    // A table without items means that the player could not pay, and is reported as an error.
    if (!pick.Items.empty()) return onComplete({}, &pick);
    engine::log::Warning("{}", cannotAfford);
    onComplete(cannotAfford, nullptr);
  });
}

void GachaManager::ClaimFreeBox(const GachaBox* box,
                                const Action<const std::string&, const GachaTokenCount*, std::int32_t>& onComplete) {
  if (!box) {
    Debug::LogError("Requested a pick on an null box");
    return onComplete("Requested a pick on an null box", nullptr, -1);
  }
  _api->ClaimFreeBox(*box, [=](const std::string& error, const Json& result) {
    if (!result.IsTable()) {
      engine::log::Warning("Server responded with error to ClaimFreeBox: '{}'", error);
      return onComplete(error, nullptr, -1);
    }
    const GachaTokenCount count(result);
    // A reply without "free" gives -1, the same number as a failure, so callers must recognize a
    // failure by the null count.
    onComplete({}, &count, Dot::Integer("free", result, -1));
  });
}

void GachaManager::IncrementDirectPurchase(const GachaBox* box, const Action<const std::string&>& onComplete) {
  if (!box) {
    Debug::LogError("Requested IncrementDirectPurchase on an null box");
    return onComplete("Requested IncrementDirectPurchase on an null box");
  }
  _api->IncrementDirectPurchase(box->Name, onComplete);
}

// ---- Links

void GachaManager::OpenFromLink(const URLRequest& request, bool toPick) {
  const GachaBoxPtr box = GetBoxFromType(request.GetString("type"), request.GetString("data"));
  if (toPick && box && _config.JumpToPick) return _config.JumpToPick(*box, GetTokenCount(box->Token));
  // Also reached by a pick link whose chest is unknown, or when JumpToPick is not set.
  if (_config.JumpToStore) _config.JumpToStore(box.get());
}

void GachaManager::ClaimFromLink(const URLRequest& request) {
  const GachaBoxPtr box = GetBoxFromType(request.GetString("type"), request.GetString("data"));
  if (!box) {
    if (_config.JumpToStore) _config.JumpToStore(nullptr);
    return;
  }
  // Holds the chest by its GachaBoxPtr, because ClaimFreeBox takes a bare pointer and an update
  // may replace the set before the reply arrives.
  ClaimFreeBox(box.get(), [this, box](const std::string&, const GachaTokenCount* count, std::int32_t) {
    // Takes the count from the reply, since the claim does not change _tokens. After a failed
    // claim the screen still opens, with 0.
    if (_config.JumpToPick) return _config.JumpToPick(*box, count ? count->Count : 0);
    if (_config.JumpToStore) _config.JumpToStore(box.get());
  });
}

}  // namespace Hux::Zentro
