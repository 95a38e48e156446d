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

// A bubble that tells by an icon what something wants of the player, or shows the goods that wait there.
// GuitarPickConfig has the look of each state.
class GuitarPick : public engine::Component {
 public:
  using SceneObject = engine::Ref<engine::SceneObject>;

  void SetState(GuitarPickState state);
  void SetState(GuitarPickState state, const BuildingData& building);  // whose goods it shows
  void SetDepthLayer(int depth);                                       // a higher one is in front of others

  // Where bubbles stay clear of the HUD, in units from the middle of the screen.
  static engine::Rect Room();
  // Brings one there, as long as it or what it is about is on the screen.
  static void KeepInSight(engine::SceneObject& bubble, engine::Vector2 about);
  // Puts one to a place in that room, or beside who stands there: the first to have come stays.
  static engine::Vector2 MoveTo(engine::SceneObject& bubble, engine::Vector2 place);

  SceneObject ShelfParent;  // the goods
  engine::Ref<toolkit::Sprite> Shelf;
  engine::Ref<toolkit::Grid> ShelfGrid;  // a child for each, with a sprite and a texture
  SceneObject ShelfStack;                // there are more
  engine::Ref<toolkit::Sprite> PickBackgound;
  engine::Ref<toolkit::Sprite> PickIcon;
  SceneObject GlowBorder;

  // Who places it scales it by the distance of the camera.
  bool ScaleWithZoom = false;
  engine::Vector2 ScaleWithZoomRange{1};  // far away, and near
  engine::Vector2 CamDistRange{20, 300};
  engine::Curve ScaleWithZoomCurve = engine::Curve::Linear(0, 0, 1, 1);

  static void describe(auto& type) {
    Fields<&GuitarPick::ShelfParent, &GuitarPick::Shelf, &GuitarPick::ShelfGrid, &GuitarPick::ShelfStack,
           &GuitarPick::PickBackgound, &GuitarPick::PickIcon, &GuitarPick::GlowBorder,
           &GuitarPick::ScaleWithZoom, &GuitarPick::ScaleWithZoomRange, &GuitarPick::CamDistRange,
           &GuitarPick::ScaleWithZoomCurve>(type);
  }

 private:
  bool IsCraftShelf() const;
  void InitPick();
  void UpdateCraftShelf(const BuildingData& building);
  void CreateShelfItems(const std::vector<const Item*>& rankedReady);

  GuitarPickState cachedState = GuitarPickState::Uninitialized;
  const GuitarPickConfig* gpConfig = nullptr;  // of that state
  int cachedDepth = 0;
  std::vector<std::string> cachedRankedReady;  // what is on the shelf
};
