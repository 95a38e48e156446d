#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Ends the start by entering the first mode.
class StartFrag_LaunchGameplay : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
};

}  // namespace WylApp
