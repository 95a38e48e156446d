#pragma once

#include "client/ui/window/Window.h"
#include "toolkit/controls/ProgressBar.h"

// Hosts the HUD over the home base, and the bar that fills while a finger rests on a building.
class HomeHUD : public Hux::Window {
 public:
  static HomeHUD* Instance();  // null while it is not open
  toolkit::ProgressBar* ProgressBar() const { return m_progressBar.Get(); }

  void SetupWindow() override;

 private:
  engine::Ref<toolkit::ProgressBar> m_progressBar;
};
