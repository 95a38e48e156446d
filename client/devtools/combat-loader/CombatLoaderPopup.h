#pragma once

// Where developers put a battle together. There is nothing to choose from yet.
struct CombatLoaderPopup {
  static void Open();
};
