#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Asks the device for its advertising id, and whether the player may be tracked.
class StartFrag_AosRetrieveAdvertId : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Sees to it that the game has the permissions that it needs.
class StartFrag_AosAcquireAppPermissions : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Asks for the permission to track the player, on the one platform that wants this.
class StartFrag_AppleTrackingPermission : public IStartFrag {};

}  // namespace WylApp
