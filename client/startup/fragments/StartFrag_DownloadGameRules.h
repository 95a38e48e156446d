#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Waits for the rules and numbers of the game.
class StartFrag_DownloadGameRules : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
