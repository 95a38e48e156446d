/*
 * Shows developer tools with Dear ImGui, fed by the engine's own input. In each frame,
 * CaptureInput has to come first, as it hands over the input and begins ImGui's frame; Draw then
 * shows the menu, lets the listeners of OnDraw add their elements, and finishes the frame. Texts,
 * buttons and toggles also record where they are visible, which FindText looks up. Callers give
 * and get positions with y from the bottom, while ImGui counts from the top, so they are converted
 * on the way in and out.
 */
#include "engine/gui/DevGui.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <utility>
#include <vector>

#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Capture.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

constexpr const char* kFontFile = "/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf";
constexpr float kFontSize = 18, kMinWidth = 200;

struct DrawnText {
  std::string text;
  Vector2 center{0};
  bool isTouchable = false;
};
std::vector<DrawnText> drawnTexts;  // in the last frame

// Keys for moving, editing and shortcuts such as Ctrl+C. Apart from Ctrl and Shift, a key that is
// missing here is not reported to ImGui as held.
constexpr std::pair<ImGuiKey_, Key> kKeys[] = {
    {ImGuiKey_Tab, Key::Tab},
    {ImGuiKey_LeftArrow, Key::Left},
    {ImGuiKey_RightArrow, Key::Right},
    {ImGuiKey_UpArrow, Key::Up},
    {ImGuiKey_DownArrow, Key::Down},
    {ImGuiKey_Home, Key::Home},
    {ImGuiKey_End, Key::End},
    {ImGuiKey_Delete, Key::Delete},
    {ImGuiKey_Backspace, Key::Backspace},
    {ImGuiKey_Enter, Key::Return},
    {ImGuiKey_Escape, Key::Escape},
    {ImGuiKey_A, Key::A},
    {ImGuiKey_C, Key::C},
    {ImGuiKey_V, Key::V},
    {ImGuiKey_X, Key::X},
};

// Converts a screen position, whose y begins at the bottom, to one whose y begins at the top. Also works in reverse.
ImVec2 ToImGui(Vector2 point) { return {point.x, static_cast<float>(screen::Height()) - point.y}; }
ImU32 Pack(const Color& color) { return ImGui::ColorConvertFloat4ToU32({color.r, color.g, color.b, color.a}); }

}  // namespace

DevGui::DevGui() {
  IMGUI_CHECKVERSION();
  ImGui::CreateContext();
  ImGuiIO& io = ImGui::GetIO();
  // Keeps ImGui from saving the layout of its windows in a file.
  io.IniFilename = nullptr;
  // Tells ImGui at which index of KeysDown to look for each of its keys. The indices are the
  // engine's key numbers, as CaptureInput uses them.
  for (const auto& [imguiKey, key] : kKeys) io.KeyMap[imguiKey] = static_cast<int>(key);
  if (std::filesystem::exists(kFontFile)) io.Fonts->AddFontFromFileTTF(kFontFile, kFontSize);
  io.Fonts->Build();
  ImGui::GetStyle().WindowRounding = 6;
  ImGui::GetStyle().FrameRounding = 3;
}

DevGui::~DevGui() {
  drawnTexts.clear();
  ImGui::DestroyContext();
}

// The constructor creates the context and the destructor destroys it, so it serves as the flag.
bool DevGui::IsOn() { return ImGui::GetCurrentContext() != nullptr; }

void DevGui::CaptureInput() {
  if (input::WentDown(Key::F1)) isMenuOpen_ = !isMenuOpen_;
  ImGuiIO& io = ImGui::GetIO();
  io.DisplaySize = {static_cast<float>(screen::Width()), static_cast<float>(screen::Height())};
  // ImGui needs a step above 0, but the first frame can take 0 seconds.
  io.DeltaTime = std::max(time::UnscaledFrameTime(), 1e-4f);
  io.MousePos = ToImGui(input::PointerPosition() + Vector2(0, 1));  // so that the highest row, Height() - 1, becomes 0
  io.MouseDown[0] = input::IsHeld(Key::Mouse0);
  io.MouseDown[1] = input::IsHeld(Key::Mouse1);
  io.MouseWheel += input::Axis("Mouse ScrollWheel") * 10;  // in notches
  for (const auto& [imguiKey, key] : kKeys) io.KeysDown[static_cast<int>(key)] = input::IsHeld(key);
  io.KeyCtrl = input::IsHeld(Key::LeftCtrl) || input::IsHeld(Key::RightCtrl);
  io.KeyShift = input::IsHeld(Key::LeftShift) || input::IsHeld(Key::RightShift);
  for (const char character : input::TypedText()) {
    // Leaves out control characters; Backspace, Tab and Return arrive as keys instead.
    if (static_cast<unsigned char>(character) >= ' ') io.AddInputCharactersUTF8(std::string(1, character).c_str());
  }
  ImGui::NewFrame();
  // Asked only now, because NewFrame works out from the new position whether the pointer is over a
  // tool.
  if (io.WantCaptureMouse) input::CaptureFinger(0);
}

void DevGui::Draw() {
  drawnTexts.clear();
  if (isMenuOpen_) DrawMenu();
  NotifyAll("DevGui.OnDraw", OnDraw);
  ImGui::ErrorCheckEndFrameRecover(nullptr);  // closes what a tool left open when it threw
  ImGui::Render();
}

// Entries are grouped by folder, below its name.
void DevGui::DrawMenu() {
  // Begins 16 pixels from the left and upper edges, and stays the current window until this method
  // returns.
  const Panel panel("Developers", {16, static_cast<float>(screen::Height()) - 16});
  std::string folder;
  for (const auto& [path, open] : DevMenu::All()) {
    // "Audio/Mixer" gives the folder "Audio" and the button "Mixer". Without a slash the folder is
    // empty, and npos + 1 wraps to 0, so the button shows the whole path.
    const std::size_t slash = path.rfind('/');
    const std::string toolFolder = slash == std::string::npos ? "" : path.substr(0, slash);
    if (SetIfChanged(folder, toolFolder)) Text(toolFolder);
    if (!Button(path.substr(slash + 1))) continue;
    // Takes effect in the next frame: the loop goes on and draws the remaining entries.
    isMenuOpen_ = false;
    Guarded("opening the tool " + path, open);
  }
}

DevMenu::Entries& DevMenu::Table() {
  // Created at the first call, so entries can be added even while global objects are still being
  // constructed.
  static Entries table;
  return table;
}

// ---- Elements of tools

DevGui::Panel::Panel(const std::string& title, Vector2 corner) {
  // Applies only when the window first appears, so that a tool can be dragged elsewhere
  // afterwards.
  ImGui::SetNextWindowPos(ToImGui(corner), ImGuiCond_FirstUseEver);
  ImGui::SetNextWindowSizeConstraints({kMinWidth, 0}, {FLT_MAX, FLT_MAX});
  // The title also identifies the window: panels with the same title share one.
  ImGui::Begin(title.c_str(), nullptr, ImGuiWindowFlags_AlwaysAutoResize);
}
// ImGui needs an End for each Begin, even if the window is collapsed.
DevGui::Panel::~Panel() { ImGui::End(); }

void DevGui::Text(const std::string& text) {
  // Unformatted, so that a percent sign in the text is shown as it is.
  ImGui::TextUnformatted(text.data(), text.data() + text.size());
  RecordText(text, /*isTouchable=*/false);
}

bool DevGui::Button(const std::string& text, Vector2 size) {
  const bool isClicked = ImGui::Button(text.c_str(), {size.x, size.y});
  RecordText(text, /*isTouchable=*/true);
  return isClicked;
}

bool DevGui::Toggle(const std::string& text, bool& isOn) {
  const bool isChanged = ImGui::Checkbox(text.c_str(), &isOn);
  RecordText(text, /*isTouchable=*/true);
  return isChanged;
}

// ImGui is given only the address of the texture, which therefore has to live until the frame has
// been rendered.
void DevGui::Picture(Texture& texture, Vector2 size) {
  // Flipped, because the rows of a texture begin at the bottom.
  ImGui::Image(&texture, {size.x, size.y}, {0, 1}, {1, 0});
}

void DevGui::DrawPolyline(std::span<const Vector2> points, const Color& color) {
  // The background list lies behind the windows of all tools.
  ImDrawList& list = *ImGui::GetBackgroundDrawList();
  for (const Vector2 point : points) list.PathLineTo(ToImGui(point));
  list.PathStroke(Pack(color), ImDrawFlags_None, 1.5f);
}

void DevGui::FillRect(const Rect& area, const Color& color) {
  // The corner at the top left comes first. On a screen 600 high, an area with y 100 and height 50
  // reaches from 450 to 500 in ImGui's coordinates.
  ImGui::GetBackgroundDrawList()->AddRectFilled(ToImGui({area.x, area.y + area.height}),
                                                ToImGui({area.x + area.width, area.y}), Pack(color));
}

void DevGui::DrawLine(const Vector3& from, const Vector3& to, const Color& color) {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  // Clips the part behind the camera.
  const auto depthOf = [&](const Vector3& point) { return camera->WorldToViewport(point).z; };
  const float near = camera->nearClip;
  const float start = depthOf(from);
  const float end = depthOf(to);
  if (start < near && end < near) return;
  const auto clip = [&](const Vector3& point, float depth, const Vector3& other, float otherDepth) {
    // Moves a point that is too near along the line to the near plane. With `near` 1 and depths -1
    // and 3, the factor is 2 / 4, the middle of the line, whose depth is 1. The divisor is not 0,
    // because the other end is at or beyond the plane when this is reached.
    return depth >= near ? point : point + (other - point) * ((near - depth) / (otherDepth - depth));
  };
  const Vector3 a = camera->WorldToScreen(clip(from, start, to, end));
  const Vector3 b = camera->WorldToScreen(clip(to, end, from, start));
  DrawPolyline(std::array{Vector2(a), Vector2(b)}, color);
}

// Must directly follow the element, because ImGui answers for the item added last. Elements that
// are scrolled or clipped away are left out.
void DevGui::RecordText(const std::string& text, bool isTouchable) {
  if (!ImGui::IsItemVisible()) return;
  const ImVec2 minCorner = ImGui::GetItemRectMin();
  const ImVec2 maxCorner = ImGui::GetItemRectMax();
  const ImVec2 center = ToImGui({(minCorner.x + maxCorner.x) / 2, (minCorner.y + maxCorner.y) / 2});
  drawnTexts.push_back({text, {center.x, center.y}, isTouchable});
}

// With `isTouchable`, only buttons and toggles count; without it, plain texts count too. Returns
// nothing if the text was not visible when last drawn.
std::optional<Vector2> DevGui::FindText(std::string_view text, bool isTouchable) {
  const DrawnText* found = FindIf(
      drawnTexts, [&](const DrawnText& drawn) { return drawn.text == text && (drawn.isTouchable || !isTouchable); });
  return found ? std::optional(found->center) : std::nullopt;
}

}  // namespace engine
