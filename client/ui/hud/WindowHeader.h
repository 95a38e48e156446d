#pragma once

// The bar at the top of the screen that all popups share: titles, and the buttons that lead back or close.
struct WindowHeader {
  struct Properties {
    // What the right button does: it closes all popups, or acts as the back key.
    enum class RightButtonMode { Close, Back };
  };
};
