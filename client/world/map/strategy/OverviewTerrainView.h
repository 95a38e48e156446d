#pragma once

#include <memory>
#include <vector>

#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/input/InputManager.h"
#include "engine/render/Camera.h"

// The picture of the whole continent, as wide as the screen: what lies where, and a way to each place. It goes up and
// down with a finger; two fingers and the wheel move the camera of the map, on which it lies. The tree needs
// "continentContext" and "worldCamera".
class OverviewTerrainView : public ReactiveViewLayer::View<> {
 public:
  using Entities = std::vector<std::shared_ptr<WorldShared::EntityData>>;

  // Of a hex in a square picture of that width, seen from its middle; in front of it.
  static engine::Vector3 ViewPosition(const WorldShared::ContinentContext& context, HexPos hex, float width);
  // What a tap means: the nearest of what is marked, the camera's place included, or else the hex itself.
  static HexPos GetClosest(HexPos tapped, const Entities& entities, HexPos camera, int reach);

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
  bool isLeaving = false;  // the picture grows until it is gone, and takes no more touches
  float zoomPercent = 0;
  engine::Vector2 screen_{0};    // its size
  engine::LayerMask seenLayers_;  // by the camera below
  InputManager::GlobalTouchFilterDelegate touchFilter;
  ReactiveViewLayer::Child<engine::SceneObject> terrain{this, "Terrain"};
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
};
