#pragma once

#include <string_view>

namespace Finder {

// Leads the player to the places where he gets an item.
struct FinderControllerView {
  static void Open(std::string_view itemId);  // all popups close, unless he can only be told of it
};

}  // namespace Finder
