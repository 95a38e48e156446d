#pragma once

#include <string>
#include <vector>

#include "client/region/data/BuildingData.h"
#include "client/ui/kit/GuitarPickState.h"
#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/sprites/Sprite.h"

struct GuitarPickConfig;
struct Item;

// A bubble whose icon shows what an object needs from the player, or the goods that are ready there. GuitarPickConfig
// defines the look of each state.
class GuitarPick : public engine::Component {
 public:
  using SceneObject = engine::Ref<engine::SceneObject>;

  void SetState(GuitarPickState state);
  void SetState(GuitarPickState state, const BuildingData& building);  // shows the goods of `building`
  void SetDepthLayer(int depth);                                       // a higher depth is in front of a lower one

  SceneObject ShelfParent;  // the shelf with goods
  engine::Ref<toolkit::Sprite> Shelf;
  engine::Ref<toolkit::Grid> ShelfGrid;  // has a slot for each good, with a sprite and a texture
  SceneObject ShelfStack;                // shown if there are more goods than slots
  engine::Ref<toolkit::Sprite> PickBackgound;
  engine::Ref<toolkit::Sprite> PickIcon;
  SceneObject GlowBorder;

  // Whether the owner should scale the bubble by the camera's distance.
  bool ScaleWithZoom = false;
  engine::Vector2 ScaleWithZoomRange{1};  // scale far away, and near
  engine::Vector2 CamDistRange{20, 300};
  engine::Curve ScaleWithZoomCurve = engine::Curve::Linear(0, 0, 1, 1);

  static void describe(auto& type) {
    Fields<&GuitarPick::ShelfParent, &GuitarPick::Shelf, &GuitarPick::ShelfGrid, &GuitarPick::ShelfStack,
           &GuitarPick::PickBackgound, &GuitarPick::PickIcon, &GuitarPick::GlowBorder, &GuitarPick::ScaleWithZoom,
           &GuitarPick::ScaleWithZoomRange, &GuitarPick::CamDistRange, &GuitarPick::ScaleWithZoomCurve>(type);
  }

 private:
  bool IsCraftShelf() const;
  void InitPick();
  void UpdateCraftShelf(const BuildingData& building);
  void CreateShelfItems(const std::vector<const Item*>& rankedReady);

  GuitarPickState cachedState = GuitarPickState::Uninitialized;
  const GuitarPickConfig* gpConfig = nullptr;  // config of the cached state
  int cachedDepth = 0;
  std::vector<std::string> cachedRankedReady;  // IDs of all ready goods, the most valuable first
};
