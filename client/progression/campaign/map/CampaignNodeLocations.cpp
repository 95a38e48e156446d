/*
 * Turns the campaign's graph of battles into fixed positions on a map that scrolls sideways. The
 * constructor first walks the graph from the first battle and groups it into columns, then gives
 * each battle a slot and a height, and then inserts empty columns as gaps. Only after that are the
 * x positions computed, because the gaps shift the columns behind them. Heights come from a seeded
 * generator that is advanced once per placed battle, so the order of battles and the number of
 * draws are part of the result.
 */
#include "client/progression/campaign/map/CampaignNodeLocations.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <stdexcept>

#include "client/progression/campaign/CampaignUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/progression/CampaignMap.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

using engine::Vector2;
using Rows = std::vector<const CampaignConfig*>;

namespace {

// Knuth's subtractive random number generator. Keep it, because the landscapes are painted for the heights that it
// gives the nodes.
class NodeHeights {
 public:
  // Fills the table from the seed. The seed must lie between 0 and 161,803,398 so that the first
  // value is not negative.
  explicit NodeHeights(std::int32_t seed) {
    constexpr std::size_t kStride = 21;
    constexpr int kRounds = 4;
    std::int32_t previous = 161'803'398 - seed, next = 1;
    table_.back() = previous;
    for (std::size_t i = 1; i < table_.size(); ++i) {
      // 21 and 55 have no common divisor, so the steps reach each of the first 54 entries once:
      // index 20, then 41, then 7, and so on. The last entry is already set.
      std::int32_t& entry = table_[kStride * i % table_.size() - 1];
      entry = next;
      next = Difference(previous, next);
      previous = entry;
    }
    for (int round = 0; round < kRounds; ++round) {
      // Works in place, so entries near the end subtract values that this round has already
      // changed. The order of the loop therefore matters.
      for (std::size_t i = 0; i < table_.size(); ++i) Subtract(i, 31);
    }
  }
  double Next() {  // from 0 to below 1
    const std::size_t current = std::exchange(position_, (position_ + 1) % table_.size());
    return Subtract(current, 21) / static_cast<double>(kModulus);
  }

 private:
  static constexpr std::int32_t kModulus = 2'147'483'647;

  // Keeps differences from 0 to below kModulus by wrapping negative ones: 3 minus 5 gives
  // 2,147,483,645. Subtracting before adding avoids overflow.
  static std::int32_t Difference(std::int32_t a, std::int32_t b) { return a < b ? a - b + kModulus : a - b; }
  std::int32_t Subtract(std::size_t i, std::size_t distance) {
    // The result replaces the entry, so later draws depend on it.
    return table_[i] = Difference(table_[i], table_[(i + distance) % table_.size()]);
  }

  std::array<std::int32_t, 55> table_{};
  std::size_t position_ = 0;
};

}  // namespace

std::string_view CampaignNodeLocations::NodeLocation::nid(std::size_t slot) const {
  return Locations[slot] ? std::string_view(Locations[slot]->config->id) : std::string_view();
}

// Returns the battles in columns, each with the successors of the previous column. A battle that several paths lead to
// can be in more than one column.
static std::vector<Rows> SplitIntoColumns(const CampaignMap& map, const CampaignConfig* firstNode) {
  // Ends the walk when the graph has a cycle, which would otherwise yield new columns forever.
  constexpr std::size_t kMaxColumns = 1000;
  std::vector<Rows> columns;
  for (Rows column{firstNode}; !column.empty();) {
    Rows next;
    for (const CampaignConfig* node : column) {
      for (const std::string_view id : CampaignMap::NextNodeIds(*node)) {
        const CampaignMap::Node* found = map.Find(id);
        // Skips ids that the map does not know, and adds a battle once even if two battles of the
        // column lead to it.
        if (found && !engine::Contains(next, found->config)) next.push_back(found->config);
      }
    }
    columns.push_back(std::exchange(column, std::move(next)));
    if (columns.size() == kMaxColumns) {
      engine::log::Error("The campaign never ends: its path returns to {}", columns.back().front()->id);
      break;
    }
  }
  return columns;
}

CampaignNodeLocations::CampaignNodeLocations(const CampaignMap& map) {
  constexpr int kSeed = 100;
  // Offsets for two battles that share a column: the first goes up and left, the second down and
  // right. A battle alone in its column gets no offset.
  constexpr Vector2 kOfPair[] = {{-80, 100}, {60, -100}};
  Rows nodes;
  for (const CampaignMap::Chapter& chapter : map.Chapters()) {
    nodes.insert(nodes.end(), chapter.nodes.begin(), chapter.nodes.end());
  }
  if (nodes.empty()) return;
  const ClientConfig::Info& clientConfig = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  NodeHeights random(kSeed);
  float phase = 0;
  const std::vector<Rows> columns = SplitIntoColumns(map, nodes.front());
  for (const CampaignConfig* node : nodes) {
    // Takes the leftmost column if the battle is in several.
    const auto column = std::ranges::find_if(columns, [&](const Rows& rows) { return engine::Contains(rows, node); });
    // A battle that no path reaches gets a slot number past the end, and so is rejected below
    // together with third battles of a column. Rejected battles use up neither a wave step nor a
    // random number.
    const auto slot = column == columns.end()
                          ? std::size(kOfPair)
                          : static_cast<std::size_t>(std::ranges::find(*column, node) - column->begin());
    if (slot >= std::size(kOfPair)) {
      engine::log::Error("CampaignNodeLocations addNodeLocation failed to add nid={}", node->id);
      continue;
    }
    Vector2 position = column->size() > 1 ? kOfPair[slot] : Vector2(0);
    position.y += std::sin(phase) * clientConfig.CampaignNodeWaveAmplitude;
    phase += clientConfig.CampaignNodeWaveFrequency;
    // Next() - 1 runs from -1 to below 0, so this can only lower a battle when the configured
    // height is positive. With a height of 1000, a draw of 0.968775 gives -31.225.
    position.y += clientConfig.CampaignNodeRandomHeight * static_cast<float>(random.Next() - 1);
    const auto index = static_cast<std::size_t>(column - columns.begin());
    m_nodeLocations.resize(std::max(m_nodeLocations.size(), index + 1));
    m_nodeLocations[index].Locations[slot] = {node, position + Vector2(node->nodeOffsetX, node->nodeOffsetY)};
  }

  m_nodeLocations.insert(m_nodeLocations.begin(), NodeLocation());
  // Starts at 2 because the first chapter, in column 1, already has its gap. If b1 starts a
  // chapter in column 3, the two gaps take columns 3 and 4, b1 moves to 5, and the loop goes on at
  // 7.
  for (std::size_t i = 2; i < m_nodeLocations.size(); ++i) {
    if (!map.IsChapterStart(m_nodeLocations[i].nid(0))) continue;
    m_nodeLocations.insert(m_nodeLocations.begin() + static_cast<std::ptrdiff_t>(i), 2, NodeLocation());
    i += 3;  // continues after the chapter's second column
  }
  m_nodeLocations.emplace_back();
  for (std::size_t i = 0; i < m_nodeLocations.size(); ++i) {
    for (const auto& location : m_nodeLocations[i].Locations) {
      if (!location) continue;
      // The keys are views of the ids in the config rows, so the rows must outlive this object.
      m_positions.emplace(location->config->id,
                          location->position + Vector2(static_cast<float>(i) * CampaignUtils::kNodeUIWidth, 0));
    }
  }
}

const Vector2* CampaignNodeLocations::Find(std::string_view nid) const { return engine::FindByKey(m_positions, nid); }

Vector2 CampaignNodeLocations::GetNodePosition(std::string_view nid) const {
  if (const Vector2* position = Find(nid)) return *position;
  // The number of columns in the message tells an empty map, with 0, from a map that merely lacks
  // this battle.
  throw std::out_of_range(
      fmt::format("GetNodePosition not found nid={} m_nodeLocations={}", nid, m_nodeLocations.size()));
}
