#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Gets to know the player's continent.
class StartFrag_PrepareContinentContext : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
