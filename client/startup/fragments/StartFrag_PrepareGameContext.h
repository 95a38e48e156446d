#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Begins everything that needs the player and the rules.
class StartFrag_PrepareGameContext : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
