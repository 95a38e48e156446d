#pragma once

#include <string>

#include "client/ui/window/Window.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Shows a fatal error in the game's own style. The message of the error is passed as data.
class NoxCriticalWindow : public Window {
 public:
  engine::Ref<engine::SceneObject> Widget;  // template of its contents

  bool needsAnswer = true;  // true: the back button does not close the window

  std::string BugsnagData() const override;
  bool CanGoBack() override { return !needsAnswer && Window::CanGoBack(); }

  static void describe(auto& type) { Fields<&NoxCriticalWindow::Widget>(type); }

 protected:
  void OnStart() override;
};

}  // namespace Hux
