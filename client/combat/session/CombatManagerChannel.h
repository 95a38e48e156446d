#pragma once

// Handles the messages that a battle server pushes, and passes them on to the simulation, for as long as this object
// lives. There is only one. The connection logs what the handlers throw.
class CombatManagerChannel {
 public:
  CombatManagerChannel();
  ~CombatManagerChannel();
  CombatManagerChannel(const CombatManagerChannel&) = delete;
  CombatManagerChannel& operator=(const CombatManagerChannel&) = delete;
};
