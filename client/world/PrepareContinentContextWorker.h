#pragma once

// Gets to know the continent that the player is on, a step at a time.
class PrepareContinentContextWorker {
 public:
  void Enter() {}
  bool UpdateUntilDone() { return true; }  // true once, when the continent is known
  void Exit() {}
};
