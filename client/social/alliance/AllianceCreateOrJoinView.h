#pragma once

// What a player without an alliance sees where one is needed.
struct AllianceCreateOrJoinView {
  static void Open(bool disableButtons = false);
};
