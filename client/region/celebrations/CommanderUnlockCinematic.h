#pragma once

#include <optional>

#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/celebrations/RegionCinematics.h"

// The cinematic in which a new commander arrives in the town. Its scene stays until the player closes the popup about
// the commander.
class CommanderUnlockCinematic : public Wyl::Region::Cinematics::RegionCinematic {
 protected:
  void OnStart() override;
  void Begin() override;
  void Skip() override;
  void Finish() override;
  void OnDestroy() override;

 private:
  void ShowHero();
  void ShowOverlay();
  void ShowCommander();
  void ClosePopup() { End(); }

  std::optional<CommanderUnlockData> data_;  // set while the cinematic plays
  int animationId = 0;                       // ID of the pause that holds back other screens
  float cachedZoom = -1;
};
