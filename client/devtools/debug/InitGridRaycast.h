#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/combat/sim/GridGenerationUtil.h"
#include "client/kernel/Vec3.h"
#include "engine/gui/DevTool.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// Shows the cells of a battlefield, colored by their surface, and the path that the simulation finds between two
// markers. The grid is generated from the surfaces below `mapObject`. If `mapObject` is null, shows the current
// battle's grid.
class InitGridRaycast : public engine::DevTool {
 public:
  using Vector3 = engine::Vector3;

  engine::Ref<engine::SceneObject> m_startMarker, m_endMarker;
  engine::Ref<engine::SceneObject> mapObject;
  engine::Ref<toolkit::Label> text;  // shows the result of GetNeighbors
  float precision = 1;               // edge length of a cell

  // ---- Data of the simulation
  // Returns the number of cells.
  std::int32_t GetGrid(std::vector<std::int32_t>& grid, std::int32_t width, std::int32_t height) const;
  std::int32_t GetDebugVectors(std::vector<Vec3>& vectors) const;      // returns the number of vectors
  std::int32_t GetNeighbors(std::int32_t row, std::int32_t column);    // returns the number of neighbors
  std::int32_t GetPath(std::vector<Vec3>& path, bool isSmooth) const;  // returns the number of points; 0: no path
  std::string CreateDebugTextGrid(std::int32_t width, std::int32_t height) const;

  // Puts a cube on each cell that the ray enters.
  void CastAgainstGrid(const Vector3& origin, const Vector3& ray);

  static void describe(auto& type) {
    using Own = InitGridRaycast;
    Fields<&Own::m_startMarker, &Own::m_endMarker, &Own::mapObject, &Own::text, &Own::precision>(type);
  }

 protected:
  void OnStart() override;
  void OnDisable() override;

 private:
  void Draw() override;

  WYL::Combat::Config::MapData m_mapData;
  Vector3 m_rayStart{0}, m_rayEnd{0};  // ends of the latest ray
};
