#pragma once

#include <array>

#include "engine/core/Math.h"
#include "engine/gui/DevTool.h"

namespace Vardel::Gorvane {

// Shows the run's clock, in hundredths of a second, as a row of dots on top of everything. In a video of the screen, it
// tells which frame belongs to which measured value.
class FrameSynchMarkerVisual : public engine::DevTool {
 public:
  using Colors = std::array<engine::Color, 36>;  // four dots to locate the row, then the bits, lowest first
  static Colors OutputColors(double seconds);

 private:
  void Draw() override;
};

}  // namespace Vardel::Gorvane
