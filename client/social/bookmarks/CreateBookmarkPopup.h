#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/kit/ReactPopup.h"

// The window for bookmarking a hex of the map, for the player or for their alliance.
struct CreateBookmarkPopup : ReactPopup {
  static constexpr const char* NAME = "CreateBookmarkPopup";

  struct CBInitInfo : InitInfo {
    std::string bookmarkName;  // a suggestion, as text or text id
    HexPos pos;
  };

  static void Open(const std::string& name, HexPos pos);
};
