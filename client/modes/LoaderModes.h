#pragma once

#include <string>

#include "client/modes/GameMode.h"
#include "engine/render/Camera.h"

// Modes for who works on the game: where he puts a battle together, and where he looks at units.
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
  std::string GetMapName() const;  // that of the first battle, unless there is one
};

class ZooMode : public GameMode {
 public:
  void Unregister(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without a ZooModeInit

 private:
  std::string scene_;
};

}  // namespace WylGameplay
