#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Chooses the backend.
class StartFrag_ZentroEndpointSelect : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
