/*
 * Makes the home HUD reachable from anywhere once its window is set up, and starts it with the
 * progress bar hidden.
 */
#include "client/region/HomeHUD.h"

#include "client/core/runtime/Util.h"

REGISTER_CLASS(HomeHUD, Hux::Window);

static engine::Ref<HomeHUD> homeHud;

HomeHUD* HomeHUD::Instance() { return homeHud.Get(); }

void HomeHUD::SetupWindow() {
  Window::SetupWindow();
  homeHud = this;
  m_progressBar = Hux::Util::FindComponentUnder<toolkit::ProgressBar>(&Owner(), "ProgressBar");
  if (m_progressBar) m_progressBar->Owner().SetActive(false);
}
