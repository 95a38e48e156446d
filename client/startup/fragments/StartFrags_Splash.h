#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Shows the two splash screens.
class StartFrag_ShowSplashScreens : public IStartFrag {};

// Shows the logo, with a bar that tells how far the start has come.
class StartFrag_ShowLogoLoader : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
