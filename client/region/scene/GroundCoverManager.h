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
  std::int32_t hides = 0;   // number of cells behind it that it covers; a building on those cells hides it, too

  static void describe(auto& type) {
    GridPatch::describe(type);
    Fields<&GroundCover::isObstacle, &GroundCover::hides>(type);
  }
};

// Shows and hides all ground covers. They are below objects named "GO_GroundCover", one in each scene that has any.
class GroundCoverManager : public engine::Component {
 public:
  static GroundCoverManager* Instance() { return instance_.Get(); }  // null outside the home base

  void Initialize();
  void UpdateVisibility() { UpdateVisibility(nullptr, {}); }
  // Also hides what is below a building that hovers at `buildingPos`.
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
