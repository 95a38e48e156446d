#pragma once

#include <string_view>

#include "client/ui/window/Window.h"

namespace WylApp {

// Explains the choice of a faction, and points at the Kovant.
class FactionSelectOverlay : public Hux::Window {
 public:
  static Hux::WindowInfoPtr Open();
  static void Close();

  void SetupWindow() override;

 private:
  void PointAt(engine::SceneObject& pointer, std::string_view labelName);
};

}  // namespace WylApp
