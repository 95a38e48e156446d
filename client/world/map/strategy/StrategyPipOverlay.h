#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "client/core/runtime/Action.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/ObjectData.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

// How something appears that comes later than the rest.
class FadeIn {
 public:
  void Begin(float delay, float duration);  // in seconds; without either it is there at once
  void Update(toolkit::Widget& widget);
  bool IsOver() const { return revealAt_ == 0; }

 private:
  float revealAt_ = 0, duration_ = 0;
};

struct StrategyPipProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;  // who is marked, ...
  std::shared_ptr<WorldShared::ObjectData> objectData;  // ... or what, ...
  engine::Vector3 worldPos{0};                          // ... or where
  GlobalValues::StrategyPipInfo pipInfo;
  float offset = 0;    // so much further north
  int spriteIdx = -1;  // of the info's `sprites`; -1: its `sprite`
  Hux::Function<float> getDynamicScale;
  float delay = 0, revealTime = 0;  // in seconds, until it fades in, and while it does
};

// A mark on the map from afar, which stays over what it stands for and keeps its size. Its object is made of the info's
// template:
//
//   group->Add(StrategyPipOverlay::CreateElement(camp->oid, {.objectData = camp, .pipInfo = *info}));
//
// The tree needs "continentContext", "worldCamera" and "uiCamera".
class StrategyPipOverlay : public ReactiveViewLayer::View<StrategyPipProperties> {
 public:
  static constexpr const char* kUsualPip = "UI/SharedComponents/Widgets/ui_strategyObj_01_pre";

  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props);
  static engine::Color ColorOf(const GlobalValues::StrategyPipInfo& info, const WorldShared::EntityData* owner);

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  const std::string* SpriteName() const;  // null, and a line in the log, where there is none
  engine::Vector3 GetWorldPosition() const;
  void Tick();

  struct View {  // from where to what it was last placed
    std::uint32_t worldCamera = 0, uiCamera = 0;
    float fieldOfView = 0;
    int width = 0, height = 0;
    engine::Vector3 place{0};
    bool operator==(const View&) const = default;
  };
  View seen_;
  FadeIn fade_;
  std::optional<UIPositionHelper> uiHelper;
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
