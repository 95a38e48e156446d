#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

struct ProgressShowSplashScreensDone;

// Shows the two splash screens, but not again after a restart.
class StartFrag_ShowSplashScreens : public IStartFrag {
 public:
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override { StartFrag_Exit(cogStartSeq); }
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  void OnSplashscreensDone(const ProgressShowSplashScreensDone&) { flagShowIsOver = true; }

  bool flagShowIsOver = false;
};

// Shows the logo with a progress bar for the startup.
class StartFrag_ShowLogoLoader : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
