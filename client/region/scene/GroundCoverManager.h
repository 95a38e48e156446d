#pragma once

#include <cstdint>
#include <vector>

#include "client/region/scene/GridPatch.h"
#include "client/rules/data/RegionPos.h"

struct BuildingConfig;

// Flowers, gardens, homes and the like: gone where a building stands.
class GroundCover : public GridPatch {
 public:
  std::int32_t hallLevel = 0;  // from which on it is there
  bool isPlace = false;        // it keeps off ways, and people walk around it
  std::int32_t hides = 0;      // so many cells behind it: it is not there either where a building would be hidden

  static void describe(auto& type) {
    GridPatch::describe(type);
    Fields<&GroundCover::hallLevel, &GroundCover::isPlace, &GroundCover::hides>(type);
  }
};

// Hides them there. They lie below objects named "GO_GroundCover", one in each scene that has some.
class GroundCoverManager : public engine::Component {
 public:
  static GroundCoverManager* Instance() { return instance_.Get(); }  // null elsewhere

  void Initialize();
  void UpdateVisibility() { UpdateVisibility(nullptr, {}); }
  // Besides, a building hangs over that place.
  void UpdateVisibility(const BuildingConfig* buildingConfig, RegionPos buildingPos);
  void Refresh();  // ways, or the level of the hall, have changed

  const std::vector<engine::Rect>& Places() const { return places_; }  // that are there, in cells

 protected:
  void OnCreate() override { instance_ = this; }

 private:
  static inline engine::Ref<GroundCoverManager> instance_;
  std::vector<engine::Ref<GroundCover>> groundCovers;
  std::vector<engine::Rect> places_;
  const BuildingConfig* hanging_ = nullptr;
  RegionPos hangingPos_;
};
