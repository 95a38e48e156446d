#pragma once

// The list of blocked players, who can be unblocked there.
struct BlockPopup {
  static void Open();
};
