#pragma once

#include "client/core/runtime/Action.h"

// Actions by which the startup and the game modes control what the ProgressCog shows.
namespace WylApp {

// The steps that the bar on the logo screen counts.
enum class ProgressFlags {
  Init = 0,
  PrepareGameplay = 1,
  GooglePlayGames = 2,
  ZentroLogin = 3,
  PrepareAtlas = 4,
  DownloadRules = 5,
  ParseRules = 6,
  PreloadPrefabs = 7,  // adds no progress, but the bar jumps to the end of the earlier steps
};

struct MarkDownloadProgressComplete {
  ProgressFlags progress{};
};

// ---- The loading bar
struct ProgressBarUpdateAction {
  float Value = 0;  // 0 to 1; the startup fills it up to 0.3, the first mode does the rest
};
struct ProgressBarAppLoadStateAction {
  bool IsAppLoading = false;
};
struct ProgressShowLoadingBarScreen {
  bool isNewUser = false;
};
struct ProgressHideLoadingBarScreen {
  float fadeDuration = 0;  // in seconds
};
struct ProgressShowBlackBackground {};
struct ProgressDisableRebootSelector {};  // disables switching to the other faction's account

// ---- Splash screens, and the logo with a bar of its own
struct ProgressShowSplashScreensAction {};
struct ProgressHideSplashScreensAction {};  // also hides the logo
struct ProgressShowSplashLogo {};
struct ProgressHideSplashLogo {};

// ---- The choice of a faction
struct ProgressShowFactionSelectScreen {};
struct ProgressHideFactionSelectScreen {};
struct ProgressSwitchingFactions {
  bool switchingFactions = false;
};

// Fades the whole screen to or from black, then calls back.
struct ProgressFadeAction {
  enum class Type { In = 0, Out = 1, OutAndStick = 2 };  // from black; to black; to black until the next fade
  static constexpr float FADETIME = 1;                   // in seconds

  Type type = Type::In;
  Hux::Action<> callback = {};
};

}  // namespace WylApp
