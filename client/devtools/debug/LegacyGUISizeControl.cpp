/*
 * Sizes developers' menus in proportion to the height of the screen, with a zoom and a width that
 * sliders change and the device remembers. The setup changes the style shared by all menus as well
 * as the font scale of the current window. A caller must therefore open its window first, draw
 * between setup and reset, and reset before closing the window.
 */
#include "client/devtools/debug/LegacyGUISizeControl.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

#include <algorithm>
#include <cmath>
#include <string>

#include "client/devtools/OpenOrClose.h"
#include "engine/core/Screen.h"
#include "engine/gui/DevMenu.h"
#include "engine/gui/DevTool.h"
#include "engine/platform/Preferences.h"

using engine::DevGui;

namespace {

float Height() { return static_cast<float>(engine::screen::Height()); }

// Draws a slider and stores its value on the device, unless it changed by 0.01 or less.
void DrawSetting(const char* name, std::string_view key, float& value, float minimum, float maximum) {
  constexpr float kMinChange = 0.01f;
  const float before = value;
  DevGui::Text(name);
  ImGui::SameLine();
  ImGui::SetNextItemWidth(Height() * 0.4f);
  // ImGui does not display what follows "##" but still derives the slider's identity from it, so
  // the two sliders stay distinct while their names are drawn separately.
  ImGui::SliderFloat(("##" + std::string(key)).c_str(), &value, minimum, maximum, "%.2f");
  if (std::abs(value - before) > kMinChange) engine::preferences::SetNumber(key, value);
}

}  // namespace

LegacyGUISizeControl::LegacyGUISizeControl()
    : _guiZoomLevel(engine::preferences::Number(ZoomKey, 1)),
      _guiScreenWidth(engine::preferences::Number(WidthKey, 0.5f)) {}

int LegacyGUISizeControl::GUIFontSize() const {
  // At zoom 1, a screen 1000 pixels high gives a font of 30 and buttons of 60.
  return static_cast<int>(std::lround(_guiZoomLevel * Height() * 0.03f));
}
float LegacyGUISizeControl::GUIButtonHeight() const { return _guiZoomLevel * Height() * 0.06f; }

void LegacyGUISizeControl::ResetGUI() {
  // A newly constructed style holds ImGui's defaults, so these replace whatever values were set
  // before SetupGUI, not just its own.
  const ImGuiStyle defaultStyle;
  ImGuiStyle& style = ImGui::GetStyle();
  style.FramePadding = defaultStyle.FramePadding;
  style.ScrollbarSize = defaultStyle.ScrollbarSize;
  style.GrabMinSize = defaultStyle.GrabMinSize;
  ImGui::SetWindowFontScale(1);
}

void LegacyGUISizeControl::SetupGUI_TextOnly() {
  // The scale is relative to the size at which the font was loaded: 30 pixels from a font of 15
  // need a scale of 2.
  ImGui::SetWindowFontScale(static_cast<float>(GUIFontSize()) / ImGui::GetFont()->FontSize);
}

void LegacyGUISizeControl::SetupGUI() {
  SetupGUI_TextOnly();
  ImGuiStyle& style = ImGui::GetStyle();
  // The padding applies above and below the text, so each side gets half of the rest: (60 - 30) /
  // 2 = 15.
  style.FramePadding.y = std::max(0.0f, (GUIButtonHeight() - static_cast<float>(GUIFontSize())) / 2);
  style.GrabMinSize = GUIButtonHeight();
  style.ScrollbarSize = static_cast<float>(engine::screen::Width()) * 0.05f;
}

void LegacyGUISizeControl::DrawSettingEditorGUI() {
  DevGui::Text(fmt::format("SCREEN: {}x{}", engine::screen::Width(), engine::screen::Height()));
  DrawSetting("MENU ZOOM:", ZoomKey, _guiZoomLevel, 0.5f, 2);
  DrawSetting("MENU WIDTH:", WidthKey, _guiScreenWidth, 0.35f, 0.95f);
}

// Lets developers change the size of their menus. Other menus that are already open keep their size.
namespace {

struct MenuSizeTool : engine::DevTool {
  LegacyGUISizeControl size;

  void Draw() override {
    const DevGui::Panel panel("Size of menus", {16, Height() / 2});
    // A zoom changed by the slider takes effect at the next draw, since the sizes are set before
    // the sliders are drawn.
    size.SetupGUI();
    size.DrawSettingEditorGUI();
    size.ResetGUI();
  }
};
const engine::DevMenu menuSize("Show/Size of menus", OpenOrClose<MenuSizeTool>);

}  // namespace
