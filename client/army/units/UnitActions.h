#pragma once

// Actions that concern a single unit.
struct UnitInfoPopupOpening {};  // a smaller window is about to open the unit's window
struct TroopUnlocked {};         // the player has unlocked a unit in its window
