#pragma once

#include "client/startup/IStartFrag.h"
#include "engine/core/Object.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

// Asks the device for its advertising id, and whether the player may be tracked. The login takes both along.
class StartFrag_AosRetrieveAdvertId : public IStartFrag {
 public:
  ~StartFrag_AosRetrieveAdvertId() override;

  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  static constexpr float WHINER_DELAY = 1;  // seconds from one complaint to the next
  static constexpr int kPatientWhines = 5;  // are not logged

  engine::Ref<engine::SceneObject> goAosAdvertRetriever;  // hears the answer
  float tmrWhiner = WHINER_DELAY;
  int cntWhiner = 0;
};

// Places in the order of the start: here the game has the permissions that it needs. Neither it nor this platform asks
// for any while it starts.
class StartFrag_AosAcquireAppPermissions : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};
class StartFrag_AppleTrackingPermission : public IStartFrag {};

}  // namespace WylApp
