#pragma once

#include "engine/gui/DevGui.h"
#include "engine/scene/Component.h"

namespace engine {

// A component that draws a tool of the developers in each frame, while it is on.
class DevTool : public Component {
 protected:
  void OnEnable() override { DevGui::OnDraw += {this, &DevTool::Draw}; }
  void OnDisable() override { DevGui::OnDraw -= {this, &DevTool::Draw}; }
  virtual void Draw() = 0;
};

}  // namespace engine
