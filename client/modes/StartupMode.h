#pragma once

#include <string>

#include "client/modes/GameMode.h"

namespace WylGameplay {

// Takes the game back to its start, after a lost session or for another account. If the transition's data is the text
// ID of an error, first shows the error and waits for the player.
class StartupMode : public GameMode {
 public:
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr) override;
  Routine OnTransitioningOut(TransitionStatePtr) override;

  // Whether a restart is signing out, which must not cause another restart.
  static bool IsSigningOut() { return isSigningOut_; }

 private:
  static void SignOut();
  static void Startup();
  static void ShowError(const std::string& error);

  static inline bool isSigningOut_ = false;
};

}  // namespace WylGameplay
