#pragma once

#include "client/kernel/Cog.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/window/WindowInfo.h"

namespace WylApp {

class AccountSelectBox;
class LoadingBarScreen;

// Dispatched when both splash screens have been shown.
struct ProgressShowSplashScreensDone {};

// Shows the progress of the game from its first frame to its first mode: the splash screens, the logo with a bar, the
// loading screen, and the choice of a faction. It is controlled by the actions of ProgressActions.h.
class ProgressCog : public WylCommon::Cog<ProgressCog> {
 public:
  static constexpr float startFragProgBarRange = 0.3f;  // how far the startup fills the loading bar

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

  float Progress() const { return progressValue; }  // value of the loading bar, 0 to 1
  bool AppLoading() const { return appLoading; }
  bool SwitchingFactions() const { return switchingFactions; }
  bool CanSwitchAccounts() const { return canSwitchAccounts; }  // true until the startup enters the first game mode

  Hux::Action<const ProgressShowSplashScreensDone&> onSplashscreensDone;

  // A timer for screens that are shown for a certain time.
  void StartTimer();
  void StopTimer() { timerIsRunning = false; }
  float CheckTimer() const { return timer; }  // in seconds

  // Loads the screen for choosing a faction in advance, if the player is going to need it.
  static void PreloadFactionSelectPrefabs();

 private:
  enum class SplashState { None = 0, ShowA = 1, TransitionToB = 2, ShowB = 3, Done = 4, Logo = 5 };
  using Object = engine::Ref<engine::SceneObject>;
  static constexpr float SPLASH_ViewItDuration = 1;  // for each splash screen, in seconds

  template <class Visitor>
  void ForEachHandler(const Visitor& visit);
  void OnBarUpdate(const ProgressBarUpdateAction& action) { progressValue = action.Value; }
  void OnAppLoadState(const ProgressBarAppLoadStateAction& action) { appLoading = action.IsAppLoading; }
  void OnSwitchingFactions(const ProgressSwitchingFactions& action) { switchingFactions = action.switchingFactions; }
  void OnShowSplashScreens(const ProgressShowSplashScreensAction&);
  void OnHideSplashScreens(const ProgressHideSplashScreensAction&);
  void OnShowLogo(const ProgressShowSplashLogo&);
  void OnHideLogo(const ProgressHideSplashLogo&) { HideLogo(); }
  void OnStepComplete(const MarkDownloadProgressComplete& action);
  void OnShowLoadingBar(const ProgressShowLoadingBarScreen& action);
  void OnHideLoadingBar(const ProgressHideLoadingBarScreen& action);
  void OnShowBlackBackground(const ProgressShowBlackBackground&) { ShowBlackBackground(); }
  void OnDisableRebootSelector(const ProgressDisableRebootSelector&);
  void OnShowFactionSelect(const ProgressShowFactionSelectScreen&);
  void OnHideFactionSelect(const ProgressHideFactionSelectScreen&);
  void OnFade(const ProgressFadeAction& action);

  void ShowSplash(Object& screen, const char* name, SplashState state);
  void ShowSecondSplash();
  bool HasSeenSplash() const;
  void HideLogo();
  void ShowBlackBackground();
  LoadingBarScreen* LoadingBar() const;

  static inline Object factionSelectPrefab_;

  Object splashObjA, splashObjB, splashObjLogo, factionSelectObj, fadeObj;
  engine::Ref<AccountSelectBox> splashAccountBox;
  Hux::WindowInfoPtr blackBackgroundInfo, loadingBarInfo;
  SplashState splashState = SplashState::None;
  float sourceProgress = 0;  // current value of the bar on the logo screen
  float destProgress = 0;    // its target value
  float progressValue = 0;
  bool appLoading = false, switchingFactions = false;
  bool canSwitchAccounts = true;
  float timer = 0;
  bool timerIsRunning = true;
};

}  // namespace WylApp
