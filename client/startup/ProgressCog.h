#pragma once

#include "client/kernel/Cog.h"
#include "client/startup/ProgressActions.h"

namespace WylApp {

// Tells that both splash screens have been seen.
struct ProgressShowSplashScreensDone {};

// Shows how far the game has come, from its first frame to its first mode: the splash screens, the logo with a bar, the
// loading screen, and the choice of a faction. It does so on the actions of ProgressActions.h.
class ProgressCog : public WylCommon::Cog<ProgressCog> {
 public:
  static constexpr float startFragProgBarRange = 0.3f;  // of the loading bar belongs to the start

  float Progress() const { return progressValue; }  // of the loading bar, 0 to 1
  bool AppLoading() const { return appLoading; }
  bool SwitchingFactions() const { return switchingFactions; }

  Hux::Action<const ProgressShowSplashScreensDone&> onSplashscreensDone;

  // A clock for whoever shows something for a while.
  void StartTimer();
  void StopTimer() { timerIsRunning = false; }
  float CheckTimer() const { return timer; }  // in seconds

  static void PreloadFactionSelectPrefabs();

 private:
  float progressValue = 0;
  bool appLoading = false, switchingFactions = false;
  float timer = 0;
  bool timerIsRunning = true;
};

}  // namespace WylApp
