#pragma once

// As long as it exists, handles the messages that a battle server pushes, and passes them on to the simulation. There
// can be only one instance at a time. The connection logs the handlers' exceptions.
class CombatManagerChannel {
 public:
  CombatManagerChannel();
  ~CombatManagerChannel();
  CombatManagerChannel(const CombatManagerChannel&) = delete;
  CombatManagerChannel& operator=(const CombatManagerChannel&) = delete;
};
