#pragma once

#include <cstdint>
#include <memory>

#include "client/rules/ave/AvEData.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"

struct AvEParticipantProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::NodeData> node;
  std::int64_t uid = 0;
  int layer = 0;
};

// A squad member's tent on an island, with a commander in front of it.
class AvEParticipantView : public ReactiveViewLayer::View<AvEParticipantProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { SeatCommander(*refGameObject, props->uid); }
  void ComponentDidUpdate() override { SeatCommander(*refGameObject, props->uid); }

  static void SeatCommander(const engine::SceneObject& model, std::int64_t uid);  // seats the member's first commander
};

struct AvEParticipantOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  engine::Vector3 worldPos{0};  // the card is placed above this position
  std::int64_t uid = 0;
  std::shared_ptr<const AvE::NodeData> node;  // the island that the member is on
  float uiOffset = 0;                         // upward, in UI units
};

// A squad member's name and portrait, over the tent.
class AvEParticipantOverlay : public ReactiveViewLayer::View<AvEParticipantOverlayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void Tick();

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> visRootGO{this, "VisibilityRoot"};
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
  std::unique_ptr<UIPositionHelper> uiHelper;
};
