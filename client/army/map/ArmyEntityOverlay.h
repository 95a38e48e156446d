#pragma once

#include <memory>
#include <optional>

#include "client/rules/world/EntityData.h"
#include "client/ui/kit/GenericTimer.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/CallbackTimer.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct ArmyEntityOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> data;
  bool isIconVisible = false, isNameVisible = false;
  bool isPoppedUp = false;  // raised above its usual height
};

// Shows the commander, owner and remaining harvest time above an army. A tap on the commander selects the army.
class ArmyEntityOverlay : public ReactiveViewLayer::View<ArmyEntityOverlayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }
  void ComponentWillUnmount() override;

 private:
  using CameraRef = engine::Ref<engine::Camera>;

  bool WantsTimer() const;
  void UpdateFromProps();
  void OnTimerChanged(GenericTimer*) { UpdateNodeProgressTimer(); }
  void UpdateNodeProgressTimer();  // every second
  void Tick();                     // every frame
  void UpdatePos();
  float IconHeightInSteps() const;
  void OnIconClicked();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> nameGO{this, "NameGO"}, iconGO{this, "ArmyGO"};
  ReactiveViewLayer::Child<GenericTimer> timerGO{this, "TimerGO", &ArmyEntityOverlay::OnTimerChanged};
  std::optional<UIPositionHelper> uiHelper;
  ReactiveViewLayer::CallbackTimer timer_;  // fires when the army arrives or has finished its harvest
};
