#pragma once

#include "client/ui/kit/ReactPopup.h"

// The list of blocked players, who can be unblocked there.
struct BlockPopup : ReactPopup {
  static constexpr const char* NAME = "BlockPopup";

  static void Open();
};
