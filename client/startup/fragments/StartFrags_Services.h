#pragma once

#include <functional>
#include <string_view>

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Outside services may fail without ending the start: that is only reported.
void TryService(std::string_view what, const std::function<void()>& step);

// A place in the order of the start: the crash reporter runs since the first frame.
class StartFrag_InitBugsnag : public IStartFrag {};

// Makes ready to hear the second service that learns how players come to the game. It starts with the session.
class StartFrag_InitAppsFlyer : public IStartFrag {
 public:
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

// Starts the service that learns which advertisement brought the player.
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
