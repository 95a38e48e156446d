#pragma once

#include <memory>
#include <vector>

#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/input/InputManager.h"
#include "engine/render/Camera.h"

// The overview picture of the continent, as wide as the screen. It marks bases, armies and sites, and a tap zooms in on
// the tapped position. One finger scrolls the picture up and down; two fingers and the mouse wheel move the map camera
// below it. Requires "continentContext" and "worldCamera" in the view context.
class OverviewTerrainView : public ReactiveViewLayer::View<> {
 public:
  using Entities = std::vector<std::shared_ptr<WorldShared::EntityData>>;

  // Returns the position of a hex on a square picture of this width: relative to the picture's center, and in front of
  // it.
  static engine::Vector3 ViewPosition(const WorldShared::ContinentContext& context, HexPos hex, float width);
  // Returns the target of a tap: the nearest mark within `maxDistance` hexes, which may be the camera's. If there is
  // none, returns the tapped hex.
  static HexPos GetClosest(HexPos tapped, const Entities& entities, HexPos camera, int maxDistance);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  void OnEntities(const Entities* found);
  void OnStartCameraTransition(const StartCameraTransition& action);
  void OnClick(engine::SceneObject* picture);
  void OnDrag(engine::SceneObject*, engine::Vector2 delta);
  void OnUpdate();
  void ScrollTo(float y);
  bool OverviewFilter(int finger, engine::Vector2 position);  // whether a touch is for the camera

  Entities entities;
  float yPosition = 0;
  bool isLeaving = false;  // whether the view is closing: the picture grows, and ignores touches
  float zoomPercent = 0;
  engine::Vector2 lastUISize_{0};       // as of the last update
  engine::LayerMask savedCullingMask_;  // layers that the map camera normally renders
  InputManager::GlobalTouchFilterDelegate touchFilter;
  ReactiveViewLayer::Child<engine::SceneObject> terrain{this, "Terrain"};
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
};
