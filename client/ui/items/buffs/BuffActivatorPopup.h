#pragma once

#include <stdexcept>

// The window that came before the item selector. Who still asks for it is told so.
struct BuffActivatorPopup {
  [[noreturn]] static void Open() {
    throw std::logic_error("Buff Activator Popup is deprecated.  User ItemSelector instead");
  }
};
