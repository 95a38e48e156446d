#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Signs the player in.
class StartFrag_ZentroLogin : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
