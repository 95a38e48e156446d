#pragma once

#include "client/startup/IStartFrag.h"
#include "engine/core/Object.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

// Asks the device for its advertising id, and whether the player may be tracked. The login sends both.
class StartFrag_AosRetrieveAdvertId : public IStartFrag {
 public:
  ~StartFrag_AosRetrieveAdvertId() override;

  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  static constexpr float WHINER_DELAY = 1;    // seconds between two warnings
  static constexpr int kSkippedWarnings = 5;  // number of warnings that are skipped before the first is logged

  engine::Ref<engine::SceneObject> goAosAdvertRetriever;  // receives the answer
  float tmrWhiner = WHINER_DELAY;
  int cntWhiner = 0;
};

// Does nothing, because the game asks for no permissions during the startup. Exists because other steps depend on it.
class StartFrag_AosAcquireAppPermissions : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};
// Does nothing, because this platform asks for no permissions during the startup. Exists because other steps depend on
// it.
class StartFrag_AppleTrackingPermission : public IStartFrag {};

}  // namespace WylApp
