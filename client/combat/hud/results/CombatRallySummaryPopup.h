#pragma once

// Shows a rally between its battles.
struct CombatRallySummaryPopup {
  static bool IsShowing() { return false; }
};
