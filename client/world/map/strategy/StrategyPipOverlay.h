#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/ObjectData.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

// Fades in a widget after a delay.
class FadeIn {
 public:
  void Begin(float delay, float duration);  // in seconds; if both are 0, the widget is visible immediately
  void Update(toolkit::Widget& widget);
  bool IsOver() const { return revealAt_ == 0; }

 private:
  float revealAt_ = 0, duration_ = 0;
};

struct StrategyPipProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;  // the entity to mark
  std::shared_ptr<WorldShared::ObjectData> objectData;  // the object to mark if there is no entity
  engine::Vector3 worldPos{0};                          // the position to mark if there is neither
  GlobalValues::StrategyPipInfo pipInfo;
  float offset = 0;    // distance by which the mark is moved north
  int spriteIdx = -1;  // index into `pipInfo.sprites`; -1: uses `pipInfo.sprite`
  Hux::Function<float> getDynamicScale;
  float delay = 0;       // seconds before the fade-in
  float revealTime = 0;  // seconds of the fade-in
};

// A mark on the strategy map, which follows its target and keeps its size. It is created from the template that
// `pipInfo` names:
//
//   group->Add(StrategyPipOverlay::CreateElement(camp->oid, {.objectData = camp, .pipInfo = *info}));
//
// Requires "continentContext", "worldCamera" and "uiCamera" in the view context.
class StrategyPipOverlay : public ReactiveViewLayer::View<StrategyPipProperties> {
 public:
  static constexpr const char* kDefaultPip = "UI/SharedComponents/Widgets/ui_strategyObj_01_pre";

  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props);
  static engine::Color ColorOf(const GlobalValues::StrategyPipInfo& info, const WorldShared::EntityData* owner);

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  const std::string* SpriteName() const;  // logs an error and returns null if there is none
  engine::Vector3 GetWorldPosition() const;
  void Tick();

  struct View {  // everything that determined the last position
    std::uint32_t worldCamera = 0, uiCamera = 0;
    float fieldOfView = 0;
    int width = 0, height = 0;
    engine::Vector3 worldPosition{0};
    bool operator==(const View&) const = default;
  };
  View shownView_;
  FadeIn fade_;
  std::optional<UIPositionHelper> uiHelper;
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
