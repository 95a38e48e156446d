#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Makes assets and windows ready.
class StartFrag_PrepareGameplayServices : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
