#pragma once

#include "engine/scene/SceneObject.h"

// Components for objects in the tutorial's cinematics. They act when their object starts.

// Shows the armies that the tutorial has hidden.
class ActivateNUECommanders : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> walkerFrameObject;  // stirs up dust; may be null

  static void describe(auto& type) { Fields<&ActivateNUECommanders::walkerFrameObject>(type); }

 protected:
  void OnStart() override;
};

// Shows how the enemy faction takes the sacred site of the player's island.
class ActivateNUESacredSite : public engine::Component {
 protected:
  void OnStart() override;
};
