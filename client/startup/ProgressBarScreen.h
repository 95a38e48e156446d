#pragma once

#include "client/ui/window/Window.h"
#include "toolkit/controls/ProgressBar.h"

namespace WylApp {

class ProgressCog;

// The loading bar alone, over a mode of the game.
class ProgressBarScreen : public Hux::Window {
 public:
  struct InitData : Hux::WindowInitInfo {
    explicit InitData(ProgressCog& parent) : parent(parent) {}
    ProgressCog& parent;
  };

  static bool Show(ProgressCog& parent);  // returns false if there is no window layer for it yet
  static void Hide();

  static void describe(auto& type) { type.field("ProgressBar", &ProgressBarScreen::ProgressBar).ref("ProgressBar"); }

 protected:
  void OnUpdate() override;

 private:
  engine::Ref<toolkit::ProgressBar> ProgressBar;
};

}  // namespace WylApp
