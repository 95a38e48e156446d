#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// A place in the order of the start: the crash reporter runs since the first frame.
class StartFrag_InitBugsnag : public IStartFrag {};

// Starts the service that learns which advertisement brought the player.
class StartFrag_InitAdjust : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Makes ready to hear from the second service for advertisements.
class StartFrag_InitAppsFlyer : public IStartFrag {};

// Starts customer support, for the player who has signed in.
class StartFrag_InitHelpshift : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
