#include "toolkit/text/TextOnScreen.h"

#include <algorithm>
#include <string>

#include "engine/scene/World.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/input/TouchCamera.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/Markup.h"

namespace toolkit {
namespace {

// Returns the label's position on the screen. Tries each camera, because several may show its layer, each a different
// part of the world.
std::optional<engine::Vector2> ScreenPositionOf(const Label& label) {
  const auto corners = label.WorldCorners();
  for (const engine::Camera* camera : TouchCamera::All()) {
    const engine::Vector2 point(camera->WorldToScreen((corners[0] + corners[2]) / 2.0f));
    if (camera->cullingMask.Has(label.Owner().Layer()) && camera->PixelRect().Contains(point)) return point;
  }
  return std::nullopt;
}

// Whether a touch on the label reaches its control. The label may be inside the touched object, or beside it.
bool IsTouchable(const Label& label, engine::Vector2 point) {
  const SceneObject* touched = HitTest(point).object;
  return touched && label.Owner().IsBelow(touched->Parent() ? *touched->Parent() : *touched);
}

}  // namespace

std::string TextOnScreen(Label& label) {
  constexpr float kReadable = 0.5f;  // minimum opacity
  if (!label.IsVisible() || label.FinalAlpha() < kReadable) return {};
  std::string text = label.SupportsEncoding() ? StripTags(label.ProcessedText()) : label.ProcessedText();
  std::ranges::replace(text, '\n', ' ');
  return text;
}

std::optional<engine::Vector2> FindTextOnScreen(std::string_view text, bool isTouchable) {
  for (Label* label : engine::World::Instance().FindComponents<Label>()) {
    if (text.empty() || TextOnScreen(*label) != text) continue;
    const auto point = ScreenPositionOf(*label);
    if (point && (!isTouchable || IsTouchable(*label, *point))) return point;
  }
  return std::nullopt;
}

}  // namespace toolkit
