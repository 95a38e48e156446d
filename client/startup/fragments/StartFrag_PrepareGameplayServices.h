#pragma once

#include "client/startup/IStartFrag.h"
#include "engine/scene/Routine.h"

namespace WylApp {

// Prepares assets and windows. They survive a restart, so this happens only once.
class StartFrag_PrepareGameplayServices : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer&, float) override { return !steps_.Step(); }
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;

 private:
  engine::Routine steps_;
};

}  // namespace WylApp
