#pragma once

#include "client/ui/window/Window.h"

// Holds what the tutorial shows, as long as the game runs.
class NUEWindow : public Hux::Window {
 public:
  void SetupWindow() override;
};
