#pragma once

#include <stdexcept>

// Items are used in the ItemSelectorPopup: who asks for this window is told so.
struct BuffActivatorPopup {
  [[noreturn]] static void Open() {
    throw std::logic_error("Buff Activator Popup is deprecated.  User ItemSelector instead");
  }
};
