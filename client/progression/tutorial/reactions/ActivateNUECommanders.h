#pragma once

#include "engine/scene/SceneObject.h"

// Films of the tutorial carry these: they begin with the object that has them.

// The armies that the tutorial has hidden are seen again.
class ActivateNUECommanders : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> walkerFrameObject;  // that stirs up dust; may be left out

  static void describe(auto& type) { Fields<&ActivateNUECommanders::walkerFrameObject>(type); }

 protected:
  void OnStart() override;
};

// The other side takes the sacred site of the player's island.
class ActivateNUESacredSite : public engine::Component {
 protected:
  void OnStart() override;
};
