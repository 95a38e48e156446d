#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Handles taps on a quest giver that is part of a scene.
class QuestZoomOnTouch : public engine::Component {
 public:
  enum class giverIDs {
    Base1,
    BaseCommons,
    Base2,
    Base3,
    Base4,
    Base1_Kovant,
    Base2_Kovant,
    Base3_Kovant,
    Base4_Kovant
  };

  engine::Ref<engine::SceneObject> giverObj;  // if set, the camera focuses it, and the giver's quest opens at once
  std::string questId;
  giverIDs giverId = giverIDs::Base1;

  void OnPress();  // called by the part of the model that can be tapped

  static void describe(auto& type) {
    Fields<&QuestZoomOnTouch::giverObj, &QuestZoomOnTouch::questId, &QuestZoomOnTouch::giverId>(type);
    type.method("OnPress", &QuestZoomOnTouch::OnPress);
  }

 protected:
  void OnCreate() override;

 private:
  std::string FindQuest() const;
};
