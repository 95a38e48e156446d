#pragma once

#include <array>

#include "engine/core/Math.h"
#include "engine/gui/DevTool.h"
#include "engine/render/Texture.h"

namespace Vardel::Gorvane {

// Shows the run's clock, in hundredths of a second, as a row of dots on top of everything. In a video of the screen, it
// tells which frame belongs to which measured value.
class FrameSynchMarkerVisual : public engine::DevTool {
 public:
  using Colors = std::array<engine::Color, 36>;  // four dots to locate the row, then the bits, lowest first
  static Colors OutputColors(double seconds);    // returns colors with an alpha of 0

  // Scenes can also show the dots in a texture, row by row from the first pixel on. All of these fields may be null.
  engine::Held<engine::Texture> _portraitOutputTexture, _landscapeOutputTexture;  // only the portrait one is used
  engine::Ref<engine::SceneObject> _portraitRenderer, _landscapeRenderer;         // only the portrait one is visible

  static void describe(auto& type) {
    using Marker = FrameSynchMarkerVisual;
    Fields<&Marker::_portraitOutputTexture, &Marker::_landscapeOutputTexture, &Marker::_portraitRenderer,
           &Marker::_landscapeRenderer>(type);
  }

 protected:
  void OnLateUpdate() override;

 private:
  void Draw() override;
};

}  // namespace Vardel::Gorvane
