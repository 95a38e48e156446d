/*
 * Encodes the run's clock as 36 colors and shows them in two independent ways: as pixels of a
 * texture after each update, if a scene supplies one, and as squares along the top of the screen.
 * Both take the colors from the same function, which adds the run's time offset to the real time.
 */
#include "client/devtools/automation/FrameSynchMarkerVisual.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <cmath>

#include "client/devtools/automation/GorvaneRunMetricSet.h"
#include "engine/core/Time.h"
#include "engine/gui/DevGui.h"
#include "engine/scene/SceneObject.h"

using engine::DevGui;

namespace Vardel::Gorvane {

REGISTER_CLASS(FrameSynchMarkerVisual, engine::Component);

FrameSynchMarkerVisual::Colors FrameSynchMarkerVisual::OutputColors(double seconds) {
  constexpr engine::Color kGreen{0, 1, 0, 0}, kRed{1, 0, 0, 0}, kBlack{0, 0, 0, 0}, kWhite{1, 1, 1, 0};
  const auto count = static_cast<std::uint32_t>(std::floor(seconds * 100));
  Colors colors{kGreen, kRed, kGreen, kRed};
  // The lowest bit comes first: 2.5 s are 250 hundredths, binary 11111010, so index 4 is black and
  // index 5 white.
  for (std::size_t bit = 0; bit < 32; ++bit) colors[4 + bit] = count >> bit & 1 ? kWhite : kBlack;
  return colors;
}

static FrameSynchMarkerVisual::Colors ColorsNow() {
  return FrameSynchMarkerVisual::OutputColors(double{engine::time::Real()} +
                                              GorvaneRunMetricSet::CurrentRunTimeOffset());
}

void FrameSynchMarkerVisual::OnLateUpdate() {
  if (!_portraitOutputTexture) return;
  const Colors colors = ColorsNow();
  // At least 1, because the width is a divisor below. With a width of 16, color 20 lands at x = 4,
  // y = 1.
  const int width = std::max(_portraitOutputTexture->Width(), 1);
  for (int i = 0; i < std::ssize(colors); ++i) {
    _portraitOutputTexture->SetPixel(i % width, i / width, colors[i]);
  }
  // The pixels set above are applied together, once per update.
  _portraitOutputTexture->Apply();
  if (_portraitRenderer) _portraitRenderer->SetActive(true);
  if (_landscapeRenderer) _landscapeRenderer->SetActive(false);
}

void FrameSynchMarkerVisual::Draw() {
  constexpr float kDot = 8;  // pixels
  float x = 0;
  for (const engine::Color& color : ColorsNow()) {
    // The colors have an alpha of 0, which would make the squares invisible here, so they are
    // drawn opaque.
    const ImU32 packedColor = ImGui::ColorConvertFloat4ToU32({color.r, color.g, color.b, 1});
    ImGui::GetForegroundDrawList()->AddRectFilled({x, 0}, {x + kDot, kDot}, packedColor);
    x += kDot;
  }
}

}  // namespace Vardel::Gorvane
