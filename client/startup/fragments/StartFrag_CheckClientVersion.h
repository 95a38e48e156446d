#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Asks the backend whether it still takes this build.
class StartFrag_CheckClientVersion : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
