#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Waits until the device can reach the internet.
class StartFrag_CheckNetwork : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
