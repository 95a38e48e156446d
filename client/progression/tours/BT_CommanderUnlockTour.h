#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

struct CommanderUnlockSequenceComplete;

// What follows when the player has unlocked a commander: in his town a film shows who comes, and then he finds himself
// before what he has won, where he was.
class BT_CommanderUnlockTour : public BTSequence {
 public:
  explicit BT_CommanderUnlockTour(const std::string& commanderId);
  ~BT_CommanderUnlockTour() override;

  const std::string CommanderId;
  bool IsCinematicDone() const { return cinematicDone; }
  void EndCinematic() { cinematicDone = true; }

  bool AllowTimeout() const override { return false; }

 private:
  void HandleCinematicEnded(const CommanderUnlockSequenceComplete&) { EndCinematic(); }

  bool cinematicDone = false;
};
