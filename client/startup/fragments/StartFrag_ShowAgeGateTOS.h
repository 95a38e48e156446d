#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Asks for the player's age and consent.
class StartFrag_ShowAgeGateTOS : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
