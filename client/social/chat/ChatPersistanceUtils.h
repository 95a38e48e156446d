#pragma once

// What this device remembers of the player's chat.
struct ChatPersistanceUtils {
  static int GetLastTimeSharedCombatTS();  // in seconds of the server's clock; 0: never
  static void SetSharedCombatTS();         // now
};
