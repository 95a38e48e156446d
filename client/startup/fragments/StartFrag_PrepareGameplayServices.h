#pragma once

#include "client/startup/IStartFrag.h"
#include "engine/scene/Routine.h"

namespace WylApp {

// Makes assets and windows ready. They outlive a restart.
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
