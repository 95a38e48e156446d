#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Chooses the backend: the one that this build plays on.
class StartFrag_ZentroEndpointSelect : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
};

}  // namespace WylApp
