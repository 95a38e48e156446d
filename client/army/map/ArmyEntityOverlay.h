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
};

// What is said over an army of the map: who leads it, which a tap selects, whose it is, and how long it still works.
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
  void UpdateNodeProgressTimer();  // each second
  void Tick();                     // each frame
  void UpdatePos();
  float StackingStep() const;
  void OnIconClicked();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> nameGO{this, "NameGO"}, iconGO{this, "ArmyGO"};
  ReactiveViewLayer::Child<GenericTimer> timerGO{this, "TimerGO", &ArmyEntityOverlay::OnTimerChanged};
  std::optional<UIPositionHelper> uiHelper;
  ReactiveViewLayer::CallbackTimer timer_;  // for when it arrives, or has done its work
};
