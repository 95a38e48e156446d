#pragma once

#include <string>

#include "client/modes/GameMode.h"
#include "engine/render/Camera.h"

// Modes for developers: setting up a battle, and viewing units.
namespace WylGameplay {

class CombatLoaderMode : public GameMode {
 public:
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;

 private:
  engine::Ref<engine::SceneObject> camera;
};

class ZooLoaderMode : public GameMode {
 public:
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;

 private:
  engine::Ref<engine::SceneObject> camera;
};

struct ZooModeInit {
  std::string MapName, SceneName;
  std::string GetMapName() const;  // default: the map of the first battle
};

class ZooMode : public GameMode {
 public:
  void Unregister(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without a ZooModeInit

  static Routine Begin(std::string scene);  // switches on the viewer in `scene`, which must have a ZooMap
  static void End();                        // switches the viewer off

 private:
  std::string scene_;
};

}  // namespace WylGameplay
