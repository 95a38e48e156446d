#pragma once

// What the player's commanders can do now.
struct ClientCommanderUtils {
  // Whether one of the two further places for armies is rented.
  static bool HasActiveRentalSlot1() { return false; }
  static bool HasActiveRentalSlot2() { return false; }
};
