#pragma once

#include "client/startup/IStartFrag.h"
#include "client/world/data/PrepareContinentContextWorker.h"

namespace WylApp {

// Loads the data of the player's continent. On a cellular connection, then asks the player before the rest of the game
// is downloaded.
class StartFrag_PrepareContinentContext : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer&) override { prepareContinentWorker.Enter(); }
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override { StartFrag_Exit(cogStartSeq); }

 private:
  PrepareContinentContextWorker prepareContinentWorker;
};

}  // namespace WylApp
