#pragma once

#include "client/ui/window/Window.h"

// Draws over the whole game what is wrong with its connections. It is there from the start to the end of the game.
class NetworkStateWindow : public Hux::Window {
 public:
  static void Initialize();  // opens it; once
  void SetupWindow() override;
};
