#include "client/fx/FloatingItem.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/ui/hud/NoticePlace.h"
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
  label->SetColor({color.r, color.g, color.b, 1});
  label->SetFontSize(fontSize);
}

void FloatingItem::Begin(const Vector3& position, bool isOnScreen, int fullWidth) {
  initialPos = position;
  screenOffset = Vector3(0);
  isScreenSpace = isOnScreen;
  width = fullWidth - STANDARD_BUFFER;
  toolkit::Label* text = kind == Kind::Text && !labels.empty() ? labels.front().Get() : nullptr;
  if (text) {
    text->SetWidth(width);
    text->SetWidth(std::min(width, static_cast<int>(text->PrintedSize().x) + 4));  // the backing adapts to this width
  }
  SetAlpha(0);
}

void FloatingItem::KeepOnScreen() {
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  Vector3 point = screen.ScreenToUiPoint(initialPos);
  const float half = static_cast<float>(width) / 2;
  const float beyondLeft = screen.Left() - (point.x - half);
  const float beyondRight = point.x + half - screen.Right();
  if (beyondLeft > 0) {
    point.x += beyondLeft + EDGE_BUFFER;
  } else if (beyondRight > 0) {
    point.x -= beyondRight + EDGE_BUFFER;
  }
  initialPos = screen.UiToScreenPoint(point);
}

void FloatingItem::KeepClear(float seconds) {
  constexpr engine::Vector2 kBorder{40, 20};  // border of the backing
  toolkit::Label* text = kind == Kind::Text && !labels.empty() ? labels.front().Get() : nullptr;
  const auto* panel = object->Get<toolkit::Widget>();
  if (!isScreenSpace || (!text && !panel)) return;
  const engine::Vector2 size = text ? engine::Vector2(text->Width(), text->PrintedSize().y) + kBorder
                                    : engine::Vector2(panel->Width(), panel->Height());
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const Vector3 wanted = screen.ScreenToUiPoint(initialPos);
  const engine::Vector2 position =
      FindNoticePlace(text ? NoticeKind::Text : NoticeKind::Panel, engine::Vector2(wanted), size, seconds);
  screenOffset = screen.UiToScreenPoint({position, wanted.z}) - screen.UiToScreenPoint(wanted);
}

void FloatingItem::StandBeside(const Vector3& tip) {
  constexpr float kArrow = 75, kReach = 110, kMargin = 22;  // half an arrow's width, its length, the backing's border
  const toolkit::Label* text = labels.empty() ? nullptr : labels.front().Get();
  if (!text) return;
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const Vector3 point = screen.ScreenToUiPoint(initialPos + screenOffset);
  const Vector3 arrow = screen.ScreenToUiPoint(tip);
  const float half = static_cast<float>(text->Width()) / 2 + kMargin;
  const float distance = half + kArrow;
  if (std::abs(point.x - arrow.x) > distance || std::abs(point.y - arrow.y) > kReach) return;
  const float x = arrow.x + (arrow.x > 0 ? -distance : distance);
  if (std::abs(x) + half > screen.Right()) return;  // the text is too long to fit beside the arrow
  screenOffset += screen.UiToScreenPoint({x, point.y, point.z}) - screen.UiToScreenPoint(point);
}

void FloatingItem::SetAlpha(float alpha) {
  for (const auto& sprite : sprites) {
    if (sprite) sprite->SetAlpha(alpha * LABEL_BACKING_FULL_OPACITY);
  }
  for (const auto& label : labels) {
    if (label) label->SetAlpha(alpha);
  }
}

bool FloatingItem::FindPlace(Vector3& screenPoint) const {
  const engine::Camera* world = isScreenSpace ? nullptr : engine::Camera::Main();
  if (!isScreenSpace && !world) return false;
  screenPoint = world ? world->WorldToScreen(initialPos) : initialPos + screenOffset;
  return true;
}
