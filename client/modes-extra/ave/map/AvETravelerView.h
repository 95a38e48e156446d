#pragma once

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/anim/Animator.h"

struct AvETravelerProperties : ReactiveViewLayer::GameObjectProperties {
  AvEStore::TravelerData travelerData;
  bool isVisible = false;  // the camera is near enough to show islands
};

// A commander who flies to an island, fights there, and flies back unless the battle is won.
class AvETravelerView : public ReactiveViewLayer::View<AvETravelerProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();
  void OnUpdate();
  void OnModel(engine::SceneObject* object);

  ReactiveViewLayer::Child<engine::SceneObject> modelGO{this, "Model", &AvETravelerView::OnModel};
  engine::Ref<engine::Animator> animator;
};
