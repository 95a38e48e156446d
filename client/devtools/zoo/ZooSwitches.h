#pragma once

#include "engine/gui/DevTool.h"
#include "engine/scene/SceneObject.h"

// Switches for developers' scenes.

// Switches between the game's camera and another one. When the scene ends, the game's camera is active again.
class ZooCombatSwitchCameras : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> myCamera;
  void SwitchCameras();

  static void describe(auto& type) {
    Fields<&ZooCombatSwitchCameras::myCamera>(type);
    type.method("SwitchCameras", &ZooCombatSwitchCameras::SwitchCameras);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;
};

// Turns an object to show its other side.
class ZooCombatSwitchSides : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> parentObject;
  void SwitchSides();

  static void describe(auto& type) {
    Fields<&ZooCombatSwitchSides::parentObject>(type);
    type.method("SwitchSides", &ZooCombatSwitchSides::SwitchSides);
  }
};

// Shows a button for each switch on its object and the objects below. The switches are in this file and in ZooRegion.h.
class ZooSwitches : public engine::DevTool {
 private:
  void Draw() override;
};
