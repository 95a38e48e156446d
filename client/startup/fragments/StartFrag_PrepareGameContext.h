#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Initializes the services that need the player's data and the rules.
class StartFrag_PrepareGameContext : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
};

}  // namespace WylApp
