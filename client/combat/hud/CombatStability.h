#pragma once

#include <array>

// Shows the player the most serious problem with a battle's connection.
class CombatStability {
 public:
  static constexpr int STATE_MISSING_SYNC = 0, STATE_HIGH_PING = 1, STATE_NO_ERROR = 2, STATE_MAX = 3;  // worst first

  void UpdateState(int newState, bool set);  // `set`: whether this problem exists now
  void Dispose() { SetState(STATE_NO_ERROR); }

 private:
  void SetState(int state);

  std::array<bool, STATE_MAX> m_states{false, false, true};
  int m_lastState = -1;  // -1: nothing reported yet
};
