/*
 * Fills the window from its template when it starts, and reports its data as text, empty if there
 * is none.
 */
#include "client/ui/window/critical/NoxCriticalWindow.h"

#include "client/core/runtime/Util.h"

namespace Hux {

REGISTER_CLASS(NoxCriticalWindow, Window);

void NoxCriticalWindow::OnStart() { Util::AddChild(&Owner(), Widget); }

std::string NoxCriticalWindow::BugsnagData() const {
  const auto info = InitInfo();
  return info && !info->data.IsEmpty() ? info->data.As<std::string>() : "";
}

}  // namespace Hux
