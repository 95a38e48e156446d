#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Ends the startup by entering the first game mode.
class StartFrag_LaunchGameplay : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
};

}  // namespace WylApp
