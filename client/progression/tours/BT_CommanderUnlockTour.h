#pragma once

#include <string>

struct CommanderUnlockSequenceComplete;

// What follows when the player has unlocked a commander: all windows have closed, in his town a film shows who comes, and
// then he finds himself before what he has won.
class BT_CommanderUnlockTour {
 public:
  static void Start(const std::string& commanderId);

 private:
  void HandleCinematicEnded(const CommanderUnlockSequenceComplete&);
  void OpenDetails() const;

  std::string CommanderId;
};
