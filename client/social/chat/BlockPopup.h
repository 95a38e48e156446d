#pragma once

// The players whom this one does not want to hear, and the way to forgive them.
struct BlockPopup {
  static void Open();
};
