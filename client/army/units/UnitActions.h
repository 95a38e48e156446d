#pragma once

// Actions that concern a single unit.
struct UnitInfoPopupOpening {};  // the popup with a unit's summary is about to open the window with its details
struct TroopUnlocked {};         // the player has unlocked a unit in its window
