#pragma once

#include <cstdint>
#include <vector>

#include "client/region/scene/GridPatch.h"
#include "client/rules/data/RegionPos.h"

struct BuildingConfig;

// Flowers, gardens, homes and the like, which are hidden where a building stands.
class GroundCover : public GridPatch {
 public:
  bool isObstacle = false;  // true: it is hidden on paths, and people walk around it
  std::int32_t hides = 0;   // depth of the area behind it that it covers, in cells; a building there hides it, too

  static void describe(auto& type) {
    GridPatch::describe(type);
    Fields<&GroundCover::isObstacle, &GroundCover::hides>(type);
  }
};

// Shows and hides all ground covers. Each scene keeps its covers below an object named "GO_GroundCover".
class GroundCoverManager : public engine::Component {
 public:
  static GroundCoverManager* Instance() { return instance_.Get(); }  // null outside the home base

  void Initialize();
  void UpdateVisibility() { UpdateVisibility(nullptr, {}); }
  // Also hides covers below a building that hovers at `buildingPos`.
  void UpdateVisibility(const BuildingConfig* buildingConfig, RegionPos buildingPos);
  void Refresh();  // to be called when paths have changed

  // Areas of the visible covers with `isObstacle`, in cells.
  const std::vector<engine::Rect>& Obstacles() const { return obstacles_; }

 protected:
  void OnCreate() override { instance_ = this; }

 private:
  static inline engine::Ref<GroundCoverManager> instance_;
  std::vector<engine::Ref<GroundCover>> groundCovers;
  std::vector<engine::Rect> obstacles_;
  const BuildingConfig* ghostConfig_ = nullptr;
  RegionPos ghostPos_;
};
