#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Selects the backend that this build was packaged for.
class StartFrag_ZentroEndpointSelect : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
};

}  // namespace WylApp
