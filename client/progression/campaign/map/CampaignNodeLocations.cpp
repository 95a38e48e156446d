#include "client/progression/campaign/map/CampaignNodeLocations.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/progression/campaign/CampaignUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/progression/CampaignMap.h"
#include "engine/core/Log.h"

using engine::Vector2;
using Rows = CampaignNodeLocations::Rows;

std::string_view CampaignNodeLocations::NodeLocation::nid(std::size_t slot) const {
  return Locations[slot] ? std::string_view(Locations[slot]->config->id) : std::string_view();
}

// Each has what follows on the one before. A battle to which several ways lead can be in more than one.
static std::vector<Rows> SplitIntoColumns(const CampaignConfig* first) {
  constexpr std::size_t kMostColumns = 1000;
  std::vector<Rows> columns;
  for (Rows column{first}; !column.empty();) {
    Rows next;
    for (const CampaignConfig* node : column) {
      for (const std::string_view id : CampaignMap::NextOf(*node)) {
        const CampaignConfig* row = RulesFacade::Instance().rules->CampaignConfig.Find(id);
        if (row && !std::ranges::count(next, row)) next.push_back(row);
      }
    }
    columns.push_back(std::exchange(column, std::move(next)));
    if (columns.size() == kMostColumns) {
      engine::log::Error("The campaign has no end: {} comes again and again", columns.back().front()->id);
      break;
    }
  }
  return columns;
}

CampaignNodeLocations::CampaignNodeLocations(const Rows& nodes,
                                             const std::function<bool(std::string_view)>& isChapterStart) {
  constexpr int kSeed = 100;
  constexpr Vector2 kOfPair[] = {{-80, 100}, {60, -100}};
  if (nodes.empty()) return;
  const ClientConfig::Info& look = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  RandomMC random(kSeed);
  float phase = 0;
  const std::vector<Rows> columns = SplitIntoColumns(nodes.front());
  for (const CampaignConfig* node : nodes) {
    const auto column = std::ranges::find_if(columns, [&](const Rows& rows) { return std::ranges::count(rows, node) > 0; });
    const auto slot = column == columns.end() ? std::size(kOfPair)
                                              : static_cast<std::size_t>(std::ranges::find(*column, node) - column->begin());
    if (slot >= std::size(kOfPair)) {
      engine::log::Error("CampaignNodeLocations addNodeLocation failed to add nid={}", node->id);
      continue;
    }
    Vector2 place = column->size() > 1 ? kOfPair[slot] : Vector2(0);
    place.y += std::sin(phase) * look.CampaignNodeWaveAmplitude;
    phase += look.CampaignNodeWaveFrequency;
    place.y += look.CampaignNodeRandomHeight * (random.Next() - 1);
    const auto index = static_cast<std::size_t>(column - columns.begin());
    m_nodeLocations.resize(std::max(m_nodeLocations.size(), index + 1));
    m_nodeLocations[index].Locations[slot] = {node, place + Vector2(node->nodeOffsetX, node->nodeOffsetY)};
  }

  m_nodeLocations.insert(m_nodeLocations.begin(), NodeLocation());
  for (std::size_t i = 2; i < m_nodeLocations.size(); ++i) {
    if (!isChapterStart(m_nodeLocations[i].nid(0))) continue;
    m_nodeLocations.insert(m_nodeLocations.begin() + static_cast<std::ptrdiff_t>(i), 2, NodeLocation());
    i += 3;  // behind the chapter's second column
  }
  m_nodeLocations.emplace_back();
  for (std::size_t i = 0; i < m_nodeLocations.size(); ++i) {
    for (const auto& location : m_nodeLocations[i].Locations) {
      if (!location) continue;
      const float x = static_cast<float>(i) * CampaignUtils::kNodeUIWidth;
      positions_.emplace(location->config->id, location->position + Vector2(x, 0));
    }
  }
}

Vector2 CampaignNodeLocations::GetNodePosition(std::string_view nid) const {
  const auto found = positions_.find(nid);
  if (found != positions_.end()) return found->second;
  throw std::out_of_range(
      fmt::format("GetNodePosition not found nid={} m_nodeLocations={}", nid, m_nodeLocations.size()));
}
