#pragma once

#include "engine/gui/DevGui.h"
#include "engine/scene/Component.h"

namespace engine {

// A component that draws a developers' tool in every frame while it is enabled.
class DevTool : public Component {
 protected:
  void OnEnable() override { DevGui::OnDraw += {this, &DevTool::Draw}; }
  void OnDisable() override { DevGui::OnDraw -= {this, &DevTool::Draw}; }
  virtual void Draw() = 0;
};

}  // namespace engine
