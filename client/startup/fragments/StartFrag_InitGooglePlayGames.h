#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Starts the platform's games service.
class StartFrag_InitGooglePlayGames : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
