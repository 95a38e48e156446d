#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Camera.h"
#include "toolkit/text/Label.h"

struct OffScreenTargetProperties : ReactiveViewLayer::GameObjectProperties {
  enum class Style { WorldBase, AvEPlayer, AvEReward, AvEBoss };

  engine::Vector3 worldPos{0};
  Style style = Style::WorldBase;
  Hux::Action<> onClick;
  // Returns the target's distance from a point on the ground; empty: shows no distance.
  Hux::Function<int, engine::Vector3> getDistance;
};

// A button near the edge of the screen that points to a position on the map which is out of sight. Requires
// "worldCamera" and "uiCamera" in the view context.
class OffScreenTarget : public ReactiveViewLayer::View<OffScreenTargetProperties> {
 public:
  using Style = Properties::Style;

  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props) {
    return Element<OffScreenTarget>(std::move(id), std::move(props));
  }
  // Returns the sound for moving the camera over this distance, or "". Sounds are configured by their minimum distance.
  static std::string GotoSound(int distance);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { OnUpdate(); }

 private:
  void OnUpdate();
  void ShowDistance(const engine::Vector3& lookAt);
  void HandleClicked(engine::SceneObject*);
  void HandleDrag(engine::SceneObject*, engine::Vector2);

  ReactiveViewLayer::Child<engine::SceneObject> button{this, "TargetButton"};
  engine::Ref<engine::SceneObject> mainWidget, arrow;
  engine::Ref<toolkit::Label> label;
  int prevDist = 0;
  float lastDistUpdate = 0;
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};

struct WorldBaseOffScreenTargetProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
};

// Points to a base on the continent, shows its distance in hexes, and moves the camera to it when tapped.
class WorldBaseOffScreenTarget : public ReactiveViewLayer::View<WorldBaseOffScreenTargetProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  int GetBaseIndicatorDistance(engine::Vector3 lookAt);
  void OnBaseIndicatorClicked();
};
