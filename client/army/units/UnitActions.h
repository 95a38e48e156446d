#pragma once

// Actions around a single unit.
struct UnitInfoPopupOpening {};  // its window is about to open from a smaller one
struct TroopUnlocked {};         // by the player, in that window
