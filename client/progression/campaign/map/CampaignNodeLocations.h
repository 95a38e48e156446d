#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

class CampaignMap;
struct CampaignConfig;

// Where the battles of the campaign stand on its map: in columns from left to right, each with one or two of them, and
// with gaps before each chapter. The same rules always give the same map.
class CampaignNodeLocations {
 public:
  struct Location {
    const CampaignConfig* config;
    engine::Vector2 position;  // within its column
  };
  struct NodeLocation {                                // a column; both are empty in a gap
    std::array<std::optional<Location>, 2> Locations;  // the upper one or the only one, then the lower one

    std::string_view nid(std::size_t slot) const;  // of the battle in that slot; or empty
  };

  explicit CampaignNodeLocations(const CampaignMap& map);

  const std::vector<NodeLocation>& NodeLocations() const { return m_nodeLocations; }
  const engine::Vector2* Find(std::string_view nid) const;      // on the map; null if it is not there
  engine::Vector2 GetNodePosition(std::string_view nid) const;  // the same, but throws if it is not there

 private:
  std::vector<NodeLocation> m_nodeLocations;
  std::map<std::string_view, engine::Vector2> m_positions;
};
