#pragma once

#include <array>

#include "engine/core/Math.h"
#include "engine/gui/DevTool.h"

namespace Vardel::Gorvane {

// Shows the clock of a run in hundredths of a second, as a row of dots above everything. Who films the screen finds by
// it which frame belongs to which measured value.
class FrameSynchMarkerVisual : public engine::DevTool {
 public:
  using Colors = std::array<engine::Color, 36>;  // four to find the row by, then the bits from the lowest on
  static Colors OutputColors(double seconds);

 private:
  void Draw() override;
};

}  // namespace Vardel::Gorvane
