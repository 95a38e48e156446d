/*
 * Implements stateless helpers that screens call to build object trees, size widgets, format
 * numbers and blur pictures. Most tree helpers pass the work on to the engine or to Hux::Util. The
 * two time formats share ClockTime, so they round and split a duration in the same way.
 */
#include "client/ui/kit/UIHelper.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "client/assets/TextureUtils.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/world/render/GraphicsUtils.h"
#include "engine/assets/Resources.h"
#include "engine/core/Screen.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/World.h"
#include "toolkit/core/Widget.h"

// ---- Trees

engine::SceneObject* UIHelper::CreateChild(const Object& parent, std::string name) {
  return SceneObject::Create(std::move(name), parent.Get());
}

engine::SceneObject* UIHelper::AddChild(const Object& parent, const Object& prefab) {
  return Hux::Util::AddChild(parent, prefab);
}

engine::SceneObject* UIHelper::InstantiateUIChild(std::string_view path, const Object& parent) {
  return AddChild(parent, engine::resources::LoadTemplate(path));
}

// Takes the first child until none is left, which works because each child leaves the list at
// once. A null parent is ignored.
void UIHelper::DestroyChildren(const Object& parent) {
  while (parent && parent->ChildCount() > 0) Hux::Util::Destroy(parent->Child(0));
}

void UIHelper::clearContainer(const Object& parent) {
  if (!parent) return;
  // The children stay in place until the end of the frame, so the list can be walked while they
  // are being destroyed.
  for (const auto& child : parent->Children()) engine::Destroy(child.get());
}

void UIHelper::DestroyIfNotNull(const engine::Ref<engine::Object>& object) { engine::Destroy(object); }

// ---- Positions and sizes

void UIHelper::SetSize(const Object& object, float width, float height) {
  auto* widget = object ? object->Get<toolkit::Widget>() : nullptr;
  // Fractions are cut off, so a width of 99.9 becomes 99. Objects without a widget are left alone.
  if (widget) widget->SetDimensions(static_cast<int>(width), static_cast<int>(height));
}

void UIHelper::AddDepthOffsetToWidgets(const Object& object, int depthOffset) {
  for (auto* widget : Hux::Util::FindAllComponents<toolkit::Widget>(object))
    widget->SetDepth(widget->Depth() + depthOffset);
}

engine::Vector3 UIHelper::LocalToLocal(const Vector3& position, const SceneObject& from, const SceneObject& to) {
  // The 1 as fourth component makes the matrix apply translation as well as rotation and scale.
  return Vector3(from.MatrixTo(&to) * engine::Vector4(position, 1));
}

engine::Vector2 UIHelper::FitTo(Vector2 size, Vector2 room) {
  // The larger ratio decides, so that both sides fit. For 200 x 100 in a room of 100 x 100 the
  // ratios are 2 and 1, which gives 100 x 50. Both sides of `room` must be above 0.
  return size / std::max(size.x / room.x, size.y / room.y);
}

engine::Vector2 UIHelper::ConstrainTo(Vector2 size, Vector2 room) {
  // If one side is too long, its ratio is above 1, so FitTo can only shrink here.
  return size.x > room.x || size.y > room.y ? FitTo(size, room) : size;
}

bool UIHelper::IsWideScreen() {
  // Slightly above 4:3, which is 1.333. At 1024 x 768 the limit is about 1050, so the screen is
  // not wide; at 1280 x 720 it is 984, so it is.
  constexpr float kWideAspect = 1.3666667f;
  return static_cast<float>(engine::screen::Width()) > kWideAspect * static_cast<float>(engine::screen::Height());
}

// ---- Texts

namespace {

struct ClockTime {
  // Rounds to milliseconds before cutting off to whole seconds, so that small float errors do not
  // lose a second: 59.9996 becomes 60, but 59.9 becomes 59.
  explicit ClockTime(float seconds) : totalSeconds(std::llround(static_cast<double>(seconds) * 1000) / 1000) {}
  long long Hours() const { return totalSeconds / UIHelper::SECONDS_PER_HOUR % 24; }
  long long Minutes() const { return totalSeconds / UIHelper::SECONDS_PER_MINUTE % 60; }
  long long Seconds() const { return totalSeconds % 60; }
  const long long totalSeconds;
};

}  // namespace

std::string UIHelper::FormatTimeFromSeconds(float seconds) {
  const ClockTime time(seconds);
  // Tests the total rather than Hours(), which wraps to 0 after each day. Exactly one day thus
  // gives "0:00:00" and not "00:00".
  if (time.totalSeconds < SECONDS_PER_HOUR) return fmt::format("{:02}:{:02}", time.Minutes(), time.Seconds());
  return fmt::format("{}:{:02}:{:02}", time.Hours(), time.Minutes(), time.Seconds());
}

std::string UIHelper::FormatTimeFromSecondsLetters(float seconds) {
  const ClockTime time(seconds);
  const std::string hour = fmt::to_string(time.Hours());
  const std::string minute = fmt::to_string(time.Minutes());
  const std::string second = fmt::to_string(time.Seconds());
  if (time.totalSeconds < SECONDS_PER_MINUTE) return Hux::Localizer::Substitute("ID_TIME_SECS", "number", second);
  if (time.totalSeconds < SECONDS_PER_HOUR) {
    return Hux::Localizer::Substitute("ID_TIME_MINS_SECS", {{"number1", minute}, {"number2", second}});
  }
  return Hux::Localizer::Substitute("ID_TIME_HOURS_MINS_SECS",
                                    {{"number1", hour}, {"number2", minute}, {"number3", second}});
}

std::string UIHelper::FormatWithColor(const engine::Color& color, std::string_view text) {
  return fmt::format("[{}]{}[-]", StyleGuide::ColorToHex(color).substr(0, 6), text);  // drops the digits for alpha
}

// Negative numbers bring their own sign, and 0 gets none.
std::string UIHelper::AddSign(float value) { return (value > 0 ? "+" : "") + fmt::to_string(value); }

float UIHelper::GetProgressPercent(float current, float minimum, float maximum) {
  // The second test also prevents a division by zero when the range is empty. Within 0 to 20, a
  // value of 5 gives 0.25 and 30 gives 1.
  if (current <= minimum || maximum <= minimum) return 0;
  return std::min((current - minimum) / (maximum - minimum), 1.0f);
}

// ---- Pictures

engine::Texture* UIHelper::Blur(engine::Texture& source) {
  constexpr float kResolutionScale = 0.375f;
  // The size follows the screen and not `source`, so the copy has the proportions of the screen:
  // 1920 x 1080 gives 720 x 405.
  const int width = static_cast<int>(static_cast<float>(engine::screen::Width()) * kResolutionScale);
  const int height = static_cast<int>(static_cast<float>(engine::screen::Height()) * kResolutionScale);
  engine::RenderTexture* target = engine::RenderTexture::GetTemporary(width, height);
  target->SetWrap(engine::Texture::Wrap::Clamp);
  Rendering::GraphicsUtils::Blur(source, *target);

  auto* blurred = engine::MakeAsset<engine::Texture>(width, height, engine::Texture::Format::RGB24);
  blurred->SetWrap(engine::Texture::Wrap::Clamp);
  // The temporary target goes back to the engine's pool below, so its pixels must first be copied
  // into a texture that the caller can keep.
  Hux::TextureUtils::FromRenderTexture(target, *blurred, /*readable=*/true);
  engine::RenderTexture::ReleaseTemporary(target);
  return blurred;
}
