#pragma once

#include <string_view>

#include "client/ui/window/Window.h"

namespace WylApp {

// Says over the two figures what there is to choose, and points at both.
class FactionSelectOverlay : public Hux::Window {
 public:
  static Hux::WindowInfoPtr Open();
  static void Close();

  void SetupWindow() override;

 private:
  void PointAt(engine::SceneObject& pointer, std::string_view labelName);
};

}  // namespace WylApp
