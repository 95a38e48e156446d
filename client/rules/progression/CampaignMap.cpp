/*
 * Builds a faction's campaign graph once, in the constructor, and then answers lookups from it.
 * The walk starts at the faction's first chapter and hands each newly reached node to Visit, which
 * fills the chapters, nodes and hashes together. Keys and pointers refer to the rule rows, so
 * those rows must outlive the map.
 */
#include "client/rules/progression/CampaignMap.h"

#include "client/kernel/HashUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

CampaignMap::CampaignMap(std::string_view faction) {
  const CampaignChapterConfig* start = FirstChapterOf(faction);
  if (!start) return;
  const auto& rows = RulesFacade::Instance().rules->CampaignConfig;
  // Covers every row, not just those of this faction, so ParentsOf can also name nodes that the
  // walk below does not reach.
  for (const auto& [id, row] : rows) {
    for (const std::string_view next : NextNodeIds(row)) parents_[next].push_back(&row);
  }

  // Breadth-first: all nodes one step away, then all nodes two steps away, and so on.
  std::vector<const CampaignConfig*> queue;
  // The loop goes by index because push_back can reallocate the queue and would invalidate
  // iterators. Ids without a row are skipped.
  if (const CampaignConfig* first = rows.Find(start->first)) queue.push_back(first);
  for (std::size_t index = 0; index < queue.size(); ++index) {
    const CampaignConfig& node = *queue[index];
    // A node can be queued several times, when paths meet or lead back. The first arrival fixes
    // its chapter and index, and this check also ends loops.
    if (nodes_.contains(node.id)) continue;
    Visit(node);
    for (const std::string_view next : NextNodeIds(node)) {
      if (const CampaignConfig* row = rows.Find(next)) queue.push_back(row);
    }
  }
  for (const Chapter& chapter : chapters_) starts_.insert(chapter.config->first);
}

// Opens a new chapter before adding the node, so a chapter's first node belongs to it and not to
// the one before. The first call has to be for a chapter's first node, since back() needs a
// chapter; the constructor ensures this by starting the queue with start->first.
void CampaignMap::Visit(const CampaignConfig& node) {
  const CampaignChapterConfig* startedChapter = RulesFacade::Instance().rules->CampaignChapterConfig.FindFirst(
      [&](const CampaignChapterConfig& chapter) { return chapter.first == node.id; });
  if (startedChapter) chapters_.push_back({startedChapter->id, startedChapter, {}});
  chapters_.back().nodes.push_back(&node);
  const auto index = static_cast<std::int32_t>(nodes_.size());  // number of nodes before this one
  nodes_[node.id] = {&node, chapters_.size() - 1, index};
  // If two ids had the same hash, emplace would keep the node found first.
  hashes_.emplace(HashOf(node.id), node.id);
}

const CampaignChapterConfig* CampaignMap::FirstChapterOf(std::string_view faction) {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  if (!balance || !balance->global_values) {
    engine::log::Info("GetChapterStart global_values == null");
    return nullptr;
  }
  const auto& starts = balance->global_values->CampaignChapterStarts;
  if (starts.empty()) {
    engine::log::Info("GetChapterStart CampaignChapterStarts == null");
    return nullptr;
  }
  // Two steps: the faction gives a chapter id, and that id gives the chapter's row.
  const std::string* start = starts.Find(faction);
  if (!start) {
    engine::log::Info("GetChapterStart no lookup for faction={}", faction);
    return nullptr;
  }
  return RulesFacade::Instance().rules->CampaignChapterConfig.Find(*start);
}

const CampaignMap::Node* CampaignMap::Find(std::string_view nid) const { return engine::FindByKey(nodes_, nid); }

const CampaignMap::Chapter* CampaignMap::ChapterOf(std::string_view nid) const {
  const Node* node = Find(nid);
  return node ? &chapters_[node->chapter] : nullptr;
}

const CampaignMap::Chapter* CampaignMap::FindChapter(std::string_view id) const {
  return engine::Find(chapters_, id, &Chapter::id);
}

const std::vector<const CampaignConfig*>& CampaignMap::ParentsOf(std::string_view nid) const {
  // Static, because the function returns a reference that must stay valid after the call.
  static const std::vector<const CampaignConfig*> none;
  const auto* parents = engine::FindByKey(parents_, nid);
  return parents ? *parents : none;
}

std::string_view CampaignMap::FindByHash(std::int32_t hash) const {
  const auto* nid = engine::FindByKey(hashes_, hash);
  return nid ? std::string_view(*nid) : std::string_view();
}

std::int32_t CampaignMap::HashOf(std::string_view nid) {
  return static_cast<std::int32_t>(WylCommon::HashUtils::sGenHash(nid).Value());
}

// The views point into node.next, so they must not be used after the row is gone.
std::vector<std::string_view> CampaignMap::NextNodeIds(const CampaignConfig& node) {
  std::vector<std::string_view> ids;
  for (const std::string_view id : engine::Split(node.next, ',')) ids.push_back(id);
  return ids;
}
