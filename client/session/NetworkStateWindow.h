#pragma once

#include "client/ui/window/Window.h"

// Shows problems of the connections above everything. Stays open as long as the game runs.
class NetworkStateWindow : public Hux::Window {
 public:
  static void Initialize();  // does nothing if it is open already
  void SetupWindow() override;
};
