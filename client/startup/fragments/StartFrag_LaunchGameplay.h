#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Enters the first mode.
class StartFrag_LaunchGameplay : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
