#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

struct CampaignConfig;

// Where the battles of the campaign stand on its map: in columns from left to right, each with one or two of them, and
// with gaps before each chapter. The same rules always give the same map.
class CampaignNodeLocations {
 public:
  using Rows = std::vector<const CampaignConfig*>;

  struct Location {
    const CampaignConfig* config;
    engine::Vector2 position;  // within its column
  };
  struct NodeLocation {  // a column; a gap has neither of them
    std::array<std::optional<Location>, 2> Locations;  // the upper one or the only one, then the lower one

    std::string_view nid(std::size_t slot) const;  // of the battle there, or nothing
  };

  // `nodes`: all battles, chapter by chapter. The first one is where everybody begins.
  CampaignNodeLocations(const Rows& nodes, const std::function<bool(std::string_view nid)>& isChapterStart);

  const std::vector<NodeLocation>& NodeLocations() const { return m_nodeLocations; }
  engine::Vector2 GetNodePosition(std::string_view nid) const;  // on the map; throws where it is not on it

 private:
  std::vector<NodeLocation> m_nodeLocations;
  std::map<std::string_view, engine::Vector2> positions_;
};
