#pragma once

#include <optional>
#include <string>

#include "client/rules/ave/AvEData.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/strategy/StrategyPipOverlay.h"

class GroundCameraDirector;

// What a squad's map shows from afar, in place of its islands. The tree needs "worldCamera" and "uiCamera".

using AvEStrategyPipOverlay = StrategyPipOverlay;  // an island: a mark as on the continent

struct AvEStrategyNodeConnectionProperties : ReactiveViewLayer::GameObjectProperties {
  engine::Vector3 start{0}, end{0};  // in the world
  float delay = 0, revealTime = 0;   // in seconds, until it fades in, and while it does
};

// The way from an island to the next one.
class AvEStrategyNodeConnectionOverlay : public ReactiveViewLayer::View<AvEStrategyNodeConnectionProperties> {
 public:
  // It looks like the less known one of its ends.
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
  std::string icon;  // his picture, as UserProfileStore gives it
  std::string name;
  bool isLocal = false;  // the player himself
  Hux::Function<engine::Vector3> getWorldPos;
};

// Where somebody of the squad stands.
class AvEStrategyParticipantIcon : public ReactiveViewLayer::View<AvEStrategyParticipantProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Place(); }

 private:
  std::string GetNameText() const;
  void Place();
  void Tick();

  std::optional<UIPositionHelper> uiHelper;
  engine::Ref<GroundCameraDirector> cameraDirector;
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
