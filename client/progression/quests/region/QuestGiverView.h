#pragma once

#include <string>

#include "client/region/RegionActions.h"
#include "client/ui/view/ViewComponent.h"

struct QuestGiverProps : ReactiveViewLayer::GameObjectProperties {
  std::string giverId;
  bool isVisible = true;
};

// A quest giver in the home base. A tap on the model opens the quest.
class QuestGiverView : public ReactiveViewLayer::View<QuestGiverProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;
  void ComponentDidUpdate() override { UpdateVisibility(); }

 private:
  void UpdateVisibility();
  void HandleQuestGiverClicked(const QuestGiverClicked& action);
  void OnCameraFocus(const std::string& questId, const std::string& giverId, const std::string& subgiverId);
  void OnReleaseFocus(const std::string& giverId);

  ReactiveViewLayer::Child<engine::SceneObject> giverObj{this, "GiverObj"};
  engine::Ref<engine::SceneObject> colliderObj;  // the part of the model that can be tapped
  std::string focusKey;                          // key of the camera's focus on this giver
};
