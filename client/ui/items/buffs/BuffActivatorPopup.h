#pragma once

#include <stdexcept>

// Replaced by ItemSelectorPopup; Open throws an exception that says so.
struct BuffActivatorPopup {
  [[noreturn]] static void Open() {
    throw std::logic_error("Buff Activator Popup is deprecated.  User ItemSelector instead");
  }
};
