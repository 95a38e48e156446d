#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Plays the film before the first mode.
class StartFrag_MovieStartPlaying : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Waits for the film to end.
class StartFrag_MovieAwaitFinish : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
