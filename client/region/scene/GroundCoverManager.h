#pragma once

#include <vector>

#include "client/region/scene/GridPatch.h"
#include "client/rules/data/RegionPos.h"

struct BuildingConfig;

// Flowers, bushes and the like: gone where a building stands.
class GroundCover : public GridPatch {};

// Hides them there. They lie below objects named "GO_GroundCover", one in each scene that has some.
class GroundCoverManager : public engine::Component {
 public:
  static GroundCoverManager* Instance() { return instance_.Get(); }  // null elsewhere

  void Initialize();
  void UpdateVisibility() { UpdateVisibility(nullptr, {}); }
  // Besides, a building hangs over that place.
  void UpdateVisibility(const BuildingConfig* buildingConfig, RegionPos buildingPos);

 protected:
  void OnCreate() override { instance_ = this; }

 private:
  static inline engine::Ref<GroundCoverManager> instance_;
  std::vector<engine::Ref<GroundCover>> groundCovers;
};
