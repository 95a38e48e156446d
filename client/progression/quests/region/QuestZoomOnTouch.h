#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// For scenes that bring somebody who gives quests of their own.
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

  engine::Ref<engine::SceneObject> giverObj;  // is looked at from the start; may be left out
  std::string questId;
  giverIDs giverId = giverIDs::Base1;

  void OnPress();  // on what can be touched of it

  static void describe(auto& type) {
    Fields<&QuestZoomOnTouch::giverObj, &QuestZoomOnTouch::questId, &QuestZoomOnTouch::giverId>(type);
    type.method("OnPress", &QuestZoomOnTouch::OnPress);
  }

 protected:
  void OnCreate() override;

 private:
  std::string FindQuest() const;
};
