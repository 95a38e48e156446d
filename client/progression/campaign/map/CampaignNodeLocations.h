#pragma once

#include <array>
#include <cstddef>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

class CampaignMap;
struct CampaignConfig;

// The positions of the campaign's battles on its map. They are in columns from left to right, one or two to a column,
// with gaps before each chapter. The same rules always give the same map.
class CampaignNodeLocations {
 public:
  struct Location {
    const CampaignConfig* config;
    engine::Vector2 position;  // within its column
  };
  struct NodeLocation {                                // a column; both locations are empty in a gap
    std::array<std::optional<Location>, 2> Locations;  // first the upper or only battle, then the lower one

    std::string_view nid(std::size_t slot) const;  // id of the battle in that slot; or empty
  };

  explicit CampaignNodeLocations(const CampaignMap& map);

  const std::vector<NodeLocation>& NodeLocations() const { return m_nodeLocations; }
  const engine::Vector2* Find(std::string_view nid) const;      // position on the map; null if the battle is not there
  engine::Vector2 GetNodePosition(std::string_view nid) const;  // like Find, but throws if the battle is not there

 private:
  std::vector<NodeLocation> m_nodeLocations;
  std::map<std::string_view, engine::Vector2> m_positions;
};
