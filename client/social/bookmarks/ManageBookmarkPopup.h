#pragma once

#include "client/ui/kit/ReactPopup.h"

// The window that lists the bookmarks of the player and of their alliance.
struct ManageBookmarkPopup : ReactPopup {
  static constexpr const char* NAME = "ManageBookmarkPopup";

  static void Open();
};
