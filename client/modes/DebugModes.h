#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// Shows one scene, for who works on it.
class DebugSceneMode : public GameMode {
 public:
  struct DebugSceneModeData {
    std::string desiredSceneName;
  };
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without such data
};

// Shows the players that the device may sign in as, and leads back.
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
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without such data
};

}  // namespace WylGameplay
