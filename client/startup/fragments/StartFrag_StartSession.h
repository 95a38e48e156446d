#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Tells outside services who plays.
class StartFrag_StartSession : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
