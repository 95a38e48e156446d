#pragma once

#include <string>

#include "client/modes/GameMode.h"

namespace WylGameplay {

// Takes the game back to its start, after a lost session or for another account. Given the id of an error, it shows
// that first and waits for the player.
class StartupMode : public GameMode {
 public:
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr) override;
  Routine OnTransitioningOut(TransitionStatePtr) override;

  static bool IsSigningOut() { return isSigningOut_; }  // while a restart logs out, which must not cause another one

 private:
  static void SignOut();
  static void Startup();
  static void ShowError(const std::string& error);

  static inline bool isSigningOut_ = false;
};

}  // namespace WylGameplay
