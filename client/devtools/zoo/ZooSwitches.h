#pragma once

#include "engine/gui/DevTool.h"
#include "engine/scene/SceneObject.h"

// For scenes that developers look at.

// Either the game's camera, or another one as long as the scene is there.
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

// Turns something to show its other side.
class ZooCombatSwitchSides : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> parentObject;
  void SwitchSides();

  static void describe(auto& type) {
    Fields<&ZooCombatSwitchSides::parentObject>(type);
    type.method("SwitchSides", &ZooCombatSwitchSides::SwitchSides);
  }
};

// A button for each switch that the scene has on its object or below: these, and those of ZooRegion.h.
class ZooSwitches : public engine::DevTool {
 private:
  void Draw() override;
};
