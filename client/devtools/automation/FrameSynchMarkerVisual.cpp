#include "client/devtools/automation/FrameSynchMarkerVisual.h"

#include <imgui/imgui.h>

#include <cmath>

#include "client/devtools/automation/GorvaneRunMetricSet.h"
#include "engine/core/Time.h"
#include "engine/gui/DevGui.h"

using engine::DevGui;

namespace Vardel::Gorvane {

FrameSynchMarkerVisual::Colors FrameSynchMarkerVisual::OutputColors(double seconds) {
  constexpr engine::Color kGreen{0, 1, 0}, kRed{1, 0, 0}, kBlack{0, 0, 0}, kWhite{1, 1, 1};
  const auto count = static_cast<std::uint32_t>(std::floor(seconds * 100));
  Colors colors{kGreen, kRed, kGreen, kRed};
  for (std::size_t bit = 0; bit < 32; ++bit) colors[4 + bit] = count >> bit & 1 ? kWhite : kBlack;
  return colors;
}

void FrameSynchMarkerVisual::Draw() {
  constexpr float kDot = 8;  // pixels
  float x = 0;
  for (const engine::Color& color :
       OutputColors(double{engine::time::Real()} + GorvaneRunMetricSet::CurrentRunTimeOffset())) {
    const ImU32 packedColor = ImGui::ColorConvertFloat4ToU32({color.r, color.g, color.b, color.a});
    ImGui::GetForegroundDrawList()->AddRectFilled({x, 0}, {x + kDot, kDot}, packedColor);
    x += kDot;
  }
}

}  // namespace Vardel::Gorvane
