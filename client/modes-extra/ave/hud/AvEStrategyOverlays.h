#pragma once

#include <optional>
#include <string>

#include "client/rules/ave/AvEData.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/strategy/StrategyPipOverlay.h"

class GroundCameraDirector;

// Overlays in the strategy view of a squad's map: islands, the lines between them, and players. They require
// "worldCamera" and "uiCamera" in the view context.

using AvEStrategyPipOverlay = StrategyPipOverlay;  // the icon of an island; the continent uses the same class

struct AvEStrategyNodeConnectionProperties : ReactiveViewLayer::GameObjectProperties {
  engine::Vector3 start{0}, end{0};  // world positions
  float delay = 0;                   // seconds before the fade-in
  float revealTime = 0;              // duration of the fade-in, in seconds
};

// The line between two connected islands.
class AvEStrategyNodeConnectionOverlay : public ReactiveViewLayer::View<AvEStrategyNodeConnectionProperties> {
 public:
  // The end with the lower status decides how the line looks.
  static ReactiveViewLayer::ElementPtr Element(const AvE::NodeData& start, HexPos endPos, AvE::NodeStatus endStatus,
                                               float delay, float revealTime);

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Tick(); }

 private:
  engine::Vector3 GetWorldPosition() const { return (props->start + props->end) / 2.0f; }
  void Tick();

  std::optional<UIPositionHelper> uiHelper;
  FadeIn fade_;
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};

struct AvEStrategyParticipantProperties : ReactiveViewLayer::GameObjectProperties {
  std::string icon;  // the player's picture, from UserProfileStore
  std::string name;
  bool isLocal = false;  // whether it is the local player
  Hux::Function<engine::Vector3> getWorldPos;
};

// Marks the position of a squad member.
class AvEStrategyParticipantIcon : public ReactiveViewLayer::View<AvEStrategyParticipantProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdatePosition(); }

 private:
  std::string GetNameText() const;
  void UpdatePosition();
  void Tick();

  std::optional<UIPositionHelper> uiHelper;
  engine::Ref<GroundCameraDirector> cameraDirector;
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
