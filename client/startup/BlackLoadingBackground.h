#pragma once

#include "client/ui/window/Window.h"
#include "toolkit/core/Widget.h"

namespace WylApp {

// A black screen behind the loading screen of a new player.
class BlackLoadingBackground : public Hux::Window {
 public:
  static Hux::WindowInfoPtr Open();                 // returns the open window if there is one
  void DissolveScreenAndClose(float fadeDuration);  // in seconds

  static void describe(auto& type) {
    type.field("blackBackground", &BlackLoadingBackground::blackBackground).ref("BackgroundImage");
  }

 private:
  engine::Routine Dissolve(float fadeDuration);

  engine::Ref<toolkit::Widget> blackBackground;
};

}  // namespace WylApp
