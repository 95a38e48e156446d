#pragma once

#include <optional>

#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/celebrations/RegionCinematics.h"

// A new commander comes to the town. The film's scene stays until the player has seen who it is.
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

  std::optional<CommanderUnlockData> data_;  // always there while it plays
  int animationId = 0;                       // it holds back other screens
  float cachedZoom = -1;
};
