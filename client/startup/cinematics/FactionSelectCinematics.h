#pragma once

#include "client/startup/cinematics/CinematicController.h"

namespace WylApp {

// The films that follow the choice of a faction, in the same scene. Who skips one comes straight home.
class FactionSelectCinematic : public CinematicController {
 protected:
  void OnStart() override;
  void Skip() override;
};

// Leads on to the second one, which nobody controls: the player looks around there until the game goes on.
class FactionSelectCinematic_01 : public FactionSelectCinematic {
 protected:
  void OnStart() override;
  void Finish() override;
};

class FactionSelectCinematic_03 : public FactionSelectCinematic {
 protected:
  void OnStart() override;
  void Finish() override { TellEnd(sceneName); }  // its last picture stays until the mode is left
};

}  // namespace WylApp
