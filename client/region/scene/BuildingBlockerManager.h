#pragma once

#include <cstddef>
#include <vector>

#include "client/region/scene/GridPatch.h"
#include "client/rules/data/RegionPos.h"
#include "engine/render/Texture.h"

struct BuildingConfig;

// An area where nothing can be built, such as a rock or a pond.
class BuildingBlocker : public GridPatch {};

// Tracks on which cells of the home base buildings may stand. Blockers lie on or below the object "GO_BuildingBlocker".
class BuildingBlockerManager : public engine::Component {
 public:
  static BuildingBlockerManager* Instance() { return instance_.Get(); }  // null outside the home base

  void Initialize();  // reads the rules and the blockers; can be called again

  // Whether the building would stand on a blocked cell. Cells outside the area count as the nearest cell inside.
  bool IsBuildingIntersectingAnyBlocker(const BuildingConfig& buildingConfig, RegionPos buildingPos) const;
  bool IsPositionIntersectingAnyBlocker(RegionPos pos) const;
  engine::Texture* buildableAreaStencil() const { return stencil_.Get(); }  // white: free cells, black: all others

 protected:
  void OnCreate() override { instance_ = this; }
  void OnDestroy() override;

 private:
  bool IsBlocked(int x, int y) const { return !buildableSpace[y * xsize + x]; }
  void Block(const engine::Rect& cells);
  void DrawStencil();

  static inline engine::Ref<BuildingBlockerManager> instance_;
  RegionPos origin;  // the lower corner of the area
  int xsize = 0, ysize = 0;
  std::vector<bool> buildableSpace;  // row by row
  std::vector<engine::Ref<BuildingBlocker>> buildingBlockers;
  engine::Held<engine::Texture> stencil_;
};
