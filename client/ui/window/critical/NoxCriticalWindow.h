#pragma once

#include "client/ui/window/Window.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// The window for the game's own message about a fatal error, which is passed as its data.
class NoxCriticalWindow : public Window {
 public:
  engine::Ref<engine::SceneObject> Widget;  // template of its contents

  bool needsAnswer = true;  // the back button does not close it

  std::string BugsnagData() const override;
  bool CanGoBack() override { return !needsAnswer && Window::CanGoBack(); }

  static void describe(auto& type) { Fields<&NoxCriticalWindow::Widget>(type); }

 protected:
  void OnStart() override;
};

}  // namespace Hux
