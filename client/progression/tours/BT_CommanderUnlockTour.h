#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

struct CommanderUnlockSequenceComplete;

// Runs after the player has unlocked a commander: plays the commander's arrival in the home base, returns to where the
// player was, and opens the commander's details.
class BT_CommanderUnlockTour : public BTSequence {
 public:
  explicit BT_CommanderUnlockTour(const std::string& commanderId);
  ~BT_CommanderUnlockTour() override;

  // Whether a new commander is arriving. Other tours and lessons of the tutorial must wait, because they would end this
  // tour and its cinematic.
  static bool IsRunning();

  const std::string CommanderId;
  bool IsCinematicDone() const { return cinematicDone; }
  void EndCinematic() { cinematicDone = true; }

  bool AllowTimeout() const override { return false; }

 private:
  void HandleCinematicEnded(const CommanderUnlockSequenceComplete&) { EndCinematic(); }

  bool cinematicDone = false;
};
