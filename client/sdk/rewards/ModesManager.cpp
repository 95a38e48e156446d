/*
 * Keeps two maps from the login data, groups of modes and the parents of modes, and answers which
 * groups fit a set of modes. ReadModes fills both maps on connecting and drops invalid entries. A
 * query first looks for a group under the joined, sorted names, and compares the groups one by one
 * only if that fails. Results point into the maps, so they must not be kept across Connect or
 * Disconnect.
 */
#include "client/sdk/rewards/ModesManager.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

ModeGroup::ModeGroup(std::string_view key, const engine::Json& table)
    : key(key),
      modes(Dot::StringList("modes", table)),
      glyphIcon(Dot::String("glyph", table)),
      name(Dot::Loc("name", table)),
      description(Dot::Loc("desc", table)),
      ctaButtonText(Dot::Loc("ctabtn", table)),
      cta(Dot::String("cta", table)) {}

static std::string ListModes(const ModeNames& modes) {
  std::string list;
  for (const std::string& mode : modes) list += mode + ", ";
  return list;
}

std::string ModeGroup::ToString() const { return key + " name=" + name + " modes=" + ListModes(modes); }

// Counts how many of the names belong to the group, and matches if that covers the whole group.
// For a group of x and y, the names y, x, z give 2 of 2 and a SubSet, y and x give Exact, and x
// alone gives 1 of 2 and None. The names must be distinct, since each occurrence is counted.
ModeGroup::MatchType ModeGroup::GetMatchType(const ModeNames& names) const {
  const auto isInGroup = [this](const std::string& mode) { return engine::Contains(modes, mode); };
  if (names.empty() || static_cast<std::size_t>(std::ranges::count_if(names, isInGroup)) != modes.size()) {
    return MatchType::None;
  }
  return names.size() == modes.size() ? MatchType::Exact : MatchType::SubSet;
}

ModeHierarchy::ModeHierarchy(std::string_view key, const engine::Json& table)
    : key(key), parents(Dot::StringList("p", table)) {}

std::string ModeHierarchy::ToString() const { return key + " parents=" + ListModes(parents); }

// ---- Data from the backend

template <class T>
static ModesManager::ByKey<T> ReadModes(const engine::Json& table) {
  ModesManager::ByKey<T> entries;
  for (const auto& [key, value] : table.Members()) {
    // Validity is checked before the entry is moved into the map. A group without modes or a name,
    // or a mode without parents, is left out.
    if (T entry(key, value); entry.IsValid()) entries.emplace(key, std::move(entry));
  }
  return entries;
}

void ModesManager::Connect() {
  const Json& loginSection = Hub().LoginManager->LoginData()["modes"];
  modegroups_ = ReadModes<ModeGroup>(loginSection["modeGroups"]);
  modeHierarchies_ = ReadModes<ModeHierarchy>(loginSection["modeData"]);
  SetState(SubSystemState::Connected);
}

void ModesManager::Disconnect(bool /*isLogout*/) {
  modegroups_.clear();
  modeHierarchies_.clear();
  SetState(SubSystemState::Disconnected);
}

// ---- Queries

std::string ModesManager::GenerateKey(ModeNames& modes) {
  // Sorting makes the key independent of the caller's order: z, y and y, z both give "y_z".
  std::ranges::sort(modes);
  return fmt::format("{}", fmt::join(modes, "_"));
}

std::vector<const ModeGroup*> ModesManager::GetGroupsForModes(const ModeNames& modes) const {
  // GenerateKey sorts its argument, so it gets a copy and the caller's list keeps its order.
  ModeNames sortedModes = modes;
  // The key alone decides here; the group's own list of modes is not compared.
  if (const ModeGroup* exactGroup = engine::FindByKey(modegroups_, GenerateKey(sortedModes))) return {exactGroup};
  std::vector<const ModeGroup*> found;
  for (const auto& [key, group] : modegroups_) {
    if (group.IsMatch(modes)) found.push_back(&group);
  }
  return found;
}

const ModeGroup* ModesManager::GetBestSingleGroupForModes(const ModeNames& modes) const {
  const auto groups = GetGroupsForModes(modes);
  // Among groups of equal size the first one wins, which is the one with the lowest key, as the
  // map is sorted. A group found by its exact key is the sole candidate, even if others have more
  // modes.
  const auto largestGroup =
      std::ranges::max_element(groups, {}, [](const ModeGroup* group) { return group->modes.size(); });
  return largestGroup == groups.end() ? nullptr : *largestGroup;
}

void ModesManager::PrintModeGroupsForModes(const std::string& s1, const std::string& s2, const std::string& s3) const {
  ModeNames modes{s1};
  if (!s2.empty()) modes.push_back(s2);
  if (!s3.empty()) modes.push_back(s3);
  const auto groups = GetGroupsForModes(modes);
  std::string text = fmt::format("modes={},{}{} => {} groups: ", s1, s2.empty() ? "" : s2 + ",", s3, groups.size());
  for (const ModeGroup* group : groups) text += group->key + ",";
  engine::log::Error("{}", text);
}

const ModeHierarchy* ModesManager::GetModeHierarchy(std::string_view mode) const {
  return engine::FindByKey(modeHierarchies_, mode);
}

std::vector<const ModeHierarchy*> ModesManager::GetModeHierarchys(const ModeNames& modes) const {
  std::vector<const ModeHierarchy*> found;
  for (const std::string& mode : modes) {
    // Modes without a hierarchy are skipped, so the result can be shorter than `modes` and its
    // positions need not correspond.
    if (const ModeHierarchy* hierarchy = GetModeHierarchy(mode)) found.push_back(hierarchy);
  }
  return found;
}

}  // namespace Hux::Zentro
