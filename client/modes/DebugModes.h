#pragma once

#include <string>

#include "client/modes/GameMode.h"

namespace WylGameplay {

// Shows a single scene, for developers working on it. If the scene has a ZooMap, also opens the viewer of ZooMode.
class DebugSceneMode : public GameMode {
 public:
  struct DebugSceneModeData {
    std::string desiredSceneName;
  };
  void Unregister(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without a DebugSceneModeData

 private:
  std::string scene_;
  bool hasViewer_ = false;
};

// Lists the players that this device can sign in as, and then returns to the previous mode.
class UserSelectMode : public GameMode {
 public:
  Routine OnTransitioningIn(TransitionStatePtr state) override;
};

// Shows one window.
class DebugWindowMode : public GameMode {
 public:
  struct DebugWindowModeData {
    std::string windowName;
    engine::Value initData = {};  // for the window
  };
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without a DebugWindowModeData
};

}  // namespace WylGameplay
