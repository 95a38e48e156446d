#pragma once

#include <functional>
#include <string_view>

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Runs `step` and reports its exceptions, so that a failure of an outside service does not end the startup.
void TryService(std::string_view what, const std::function<void()>& step);

// Does nothing: the crash reporter has been running since the first frame.
class StartFrag_InitBugsnag : public IStartFrag {};

// Creates the receiver for callbacks of a second attribution service. The service itself starts with the session.
class StartFrag_InitAppsFlyer : public IStartFrag {
 public:
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

// Starts the attribution service, which tells which advertisement brought the player.
class StartFrag_InitAdjust : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

// Starts customer support, for the player who has signed in.
class StartFrag_InitHelpshift : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
