#pragma once

#include <optional>

#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/window/Window.h"
#include "toolkit/core/Widget.h"

namespace WylApp {

// Says over the two figures what there is to choose, and points at the plate of the Kovant.
class FactionSelectOverlay : public Hux::Window {
 public:
  static Hux::WindowInfoPtr Open();
  static void Close();

  void SetupWindow() override;

 private:
  engine::Ref<engine::SceneObject> pointer;
  std::optional<UIPositionHelper> uiHelper;
  engine::Vector3 anchorWorldPos{0};
  engine::Vector2 offset{0};
};

}  // namespace WylApp
