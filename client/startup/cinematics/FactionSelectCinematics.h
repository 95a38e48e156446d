#pragma once

#include "client/startup/cinematics/CinematicController.h"

namespace WylApp {

// The cinematics after the choice of a faction, in the same scene. Skipping one leads straight to the player's base.
class FactionSelectCinematic : public CinematicController {
 protected:
  void OnStart() override;
  void Skip() override;
};

// Leads to the second cinematic, which has no controller: the player can look around there until the game goes on.
class FactionSelectCinematic_01 : public FactionSelectCinematic {
 protected:
  void OnStart() override;
  void Finish() override;
};

class FactionSelectCinematic_03 : public FactionSelectCinematic {
 protected:
  void OnStart() override;
  void Finish() override { NotifyEnded(sceneName); }  // the last frame stays visible until the mode is left
};

}  // namespace WylApp
