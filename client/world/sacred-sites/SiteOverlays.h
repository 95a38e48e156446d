#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/rules/world/EntityData.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/ClientContinentContext.h"

struct SacredSiteOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;
  WorldCameraMode cameraMode = WorldCameraMode::Local;
};

// The overlay of a sacred site: its state, remaining time, score and owner. Requires "continentContext", "worldCamera"
// and "uiCamera" in the view context.
class SacredSiteOverlay : public ReactiveViewLayer::View<SacredSiteOverlayProperties> {
 public:
  struct Status {
    const char* text;  // localization id
    bool hasTimer;
  };
  static Status StatusOf(const WorldShared::EntityData& site);
  // Returns the timer's text. `remainingMS` is the time until the state ends. `blinks` alternates every second. `shown`
  // is the current text, which stays when the time of a contested or claimed site is up.
  static std::string TimerText(WorldShared::SacredSiteState state, std::int64_t remainingMS, bool blinks,
                               const std::string& shown);
  static std::int32_t GetScore(const WorldShared::ContinentContext& context, WorldShared::EntityData& site);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;
  void ComponentDidUpdate() override;

 private:
  void OncePerSecond();
  void Tick();

  ReactiveViewLayer::Child<engine::SceneObject> nameOverlayGO{this, "NameOverlay"},
      timerOverlayGO{this, "TimerOverlay"};
  ReactiveViewLayer::Child<toolkit::Label> timerLabel{this, "TimerLabel"};
  std::optional<UIPositionHelper> uiHelper;
  std::int32_t shownScore = 0;
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // updates the view when the owner's name arrives
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};

struct ControlPointOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> data;
  WorldCameraMode cameraMode = WorldCameraMode::Local;
};

// The owner of a sacred site's control point; from far away, only the badge. Requires the same view context as
// SacredSiteOverlay.
class ControlPointOverlay : public ReactiveViewLayer::View<ControlPointOverlayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Tick(); }

 private:
  void Tick();

  ReactiveViewLayer::Child<engine::SceneObject> nameGO{this, "NameOverlay"};
  std::optional<UIPositionHelper> uiHelper;
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
