#pragma once

#include "client/ui/window/Window.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// The window that holds the game's own message of a fatal error. The message itself comes as the data that it is opened
// with.
class NoxCriticalWindow : public Window {
 public:
  engine::Ref<engine::SceneObject> Widget;  // the template of what it shows

  bool needsAnswer = true;  // the back button does not close it

  std::string BugsnagData() const override;
  bool CanGoBack() override { return !needsAnswer && Window::CanGoBack(); }

  static void describe(auto& type) { Fields<&NoxCriticalWindow::Widget>(type); }

 protected:
  void OnStart() override;
};

}  // namespace Hux
