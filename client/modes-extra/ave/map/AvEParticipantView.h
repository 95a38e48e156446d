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

// The tent of a member on the island where he stands, with his commander before it.
class AvEParticipantView : public ReactiveViewLayer::View<AvEParticipantProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { SeatCommander(*refGameObject, props->uid); }
  void ComponentDidUpdate() override { SeatCommander(*refGameObject, props->uid); }

  static void SeatCommander(const engine::SceneObject& model, std::int64_t uid);  // the first that he brought along
};

struct AvEParticipantOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  engine::Vector3 worldPos{0};  // over which it stands
  std::int64_t uid = 0;
  std::shared_ptr<const AvE::NodeData> node;  // where he is
  float uiOffset = 0;                         // upwards, in units of the screen
};

// His name and portrait, over the tent.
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
