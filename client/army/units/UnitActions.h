#pragma once

// Actions around a single unit.
struct UnitInfoPopupOpening {};  // a smaller window is about to open the unit's window
struct TroopUnlocked {};         // by the player, in that window
