#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Camera.h"

struct AvENodeInfoOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  AvEViewState aveViewState = AvEViewState::Invalid;
  std::shared_ptr<const AvE::NodeData> nodeData;
  engine::Vector3 worldPos{0};  // position of the island
  const AvENodeUIConfig* nodeConfig = nullptr;
};

// The card of the selected island: the enemy, its power and the rewards. Requires "worldCamera" and "uiCamera" in the
// view context.
class AvENodeInfoOverlay : public ReactiveViewLayer::View<AvENodeInfoOverlayProperties> {
 public:
  struct LocConfig {  // ids of the card's texts
    std::string title, subtitle, info, expandedInfoTitle, expandedInfoBody;
  };

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using ViewElement = ReactiveViewLayer::ViewElement;

  std::string TitleText() const;
  void AddPower(ViewElement& layout) const;
  void AddRewards(ViewElement& layout) const;
  void AddTopLeft(ViewElement& layout) const;
  void OnInfoPressed();
  void Tick();  // each frame

  const LocConfig* locConfig = nullptr;
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> mainContent{this, "Layout"};
  ReactiveViewLayer::FromStore<AvEStore> aveState{this};
  std::optional<UIPositionHelper> uiHelper;
};
