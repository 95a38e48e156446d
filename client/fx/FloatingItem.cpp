/*
 * Holds the sprites and labels of one floating object and fades them together. The parts are
 * gathered once, on construction; Begin() stores the position, either a screen point or a world
 * point, and FindScreenPosition() turns it into a screen point when asked. Moving the object
 * itself is left to the caller.
 */
#include "client/fx/FloatingItem.h"

#include "client/core/runtime/Util.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "engine/render/Camera.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

template <class T>
static std::vector<engine::Ref<T>> PartsOf(engine::SceneObject& object) {
  const std::vector<T*> found = Hux::Util::FindAllComponents<T>(&object);
  return {found.begin(), found.end()};
}

FloatingItem::FloatingItem(engine::SceneObject& object, Kind kind)
    : object(&object), kind(kind), sprites(PartsOf<toolkit::Sprite>(object)), labels(PartsOf<toolkit::Label>(object)) {}

void FloatingItem::SetText(const std::string& text, const engine::Color& color, int fontSize) {
  toolkit::Label* label = labels.empty() ? nullptr : labels.front().Get();
  if (!label) return;
  label->Start();  // otherwise the label would later reset its color to the template's
  label->SetText(text);
  // Ignores the color's own alpha. Begin() has to come after SetText(), since it makes the label
  // invisible again.
  label->SetColor({color.r, color.g, color.b, 1});
  label->SetFontSize(fontSize);
}

void FloatingItem::Begin(const Vector3& position, bool isOnScreen, int fullWidth) {
  initialPos = position;
  isScreenSpace = isOnScreen;
  width = fullWidth - STANDARD_BUFFER;
  toolkit::Label* text = kind == Kind::Text && !labels.empty() ? labels.front().Get() : nullptr;
  if (text) text->SetWidth(width);
  SetAlpha(0);
}

void FloatingItem::KeepOnScreen() {
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  Vector3 point = screen.ScreenToUiPoint(initialPos);
  const float halfWidth = static_cast<float>(width) / 2;
  const float beyondLeft = screen.Left() - (point.x - halfWidth);
  const float beyondRight = point.x + halfWidth - screen.Right();
  // With the right edge at 960, an item 644 wide at x 864 reaches 1186, which is 226 too far; it
  // moves left by 226 + 30 to 608 and ends at 930. If both sides stick out, the left one decides.
  if (beyondLeft > 0) {
    point.x += beyondLeft + EDGE_BUFFER;
  } else if (beyondRight > 0) {
    point.x -= beyondRight + EDGE_BUFFER;
  }
  initialPos = screen.UiToScreenPoint(point);
}

void FloatingItem::SetAlpha(float alpha) {
  for (const auto& sprite : sprites) {
    if (sprite) sprite->SetAlpha(alpha * LABEL_BACKING_FULL_OPACITY);
  }
  for (const auto& label : labels) {
    if (label) label->SetAlpha(alpha);
  }
}

bool FloatingItem::FindScreenPosition(Vector3& screenPoint) const {
  const engine::Camera* world = isScreenSpace ? nullptr : engine::Camera::Main();
  if (!isScreenSpace && !world) return false;
  // A world point is projected anew on each call, so the result follows the camera as it moves.
  screenPoint = world ? world->WorldToScreen(initialPos) : initialPos;
  return true;
}
