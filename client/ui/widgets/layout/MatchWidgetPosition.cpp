#include "client/ui/widgets/layout/MatchWidgetPosition.h"

#include <optional>

#include "client/ui/widgets/UIUtils.h"

namespace Hux {

REGISTER_CLASS(MatchWidgetPosition, engine::Component);

// Position of the anchor on each axis, from 0 at the left or bottom to 1; null if the anchor does not affect that axis.
struct AnchorPosition {
  std::optional<float> x, y;
};
static AnchorPosition PositionOf(MatchWidgetPosition::MatchAnchor anchor) {
  using enum MatchWidgetPosition::MatchAnchor;
  switch (anchor) {
    case Left: return {0, {}};
    case Right: return {1, {}};
    case Top: return {{}, 1};
    case Bottom: return {{}, 0};
    case CenterTop: return {0.5f, 1};
    case Center: return {0.5f, 0.5f};
    case CenterBottom: return {0.5f, 0};
    case CenterLeft: return {0, 0.5f};
    case CenterRight: return {1, 0.5f};
  }
  return {};
}

// Calculates in the space of the parent, so that it works even while the window is scaled to 0.
void MatchWidgetPosition::Reposition() {
  if (!widgetToMatch) return;
  engine::SceneObject& object = Owner();
  const engine::Bounds bounds = UIUtils::GetWidgetBounds(*widgetToMatch, object.Parent());
  const auto [x, y] = PositionOf(matchAnchor);
  const engine::Vector3 shift(object.MatrixTo(object.Parent()) * engine::Vector4(offset, 0));
  engine::Vector3 position = object.LocalPosition();
  if (x) position.x = glm::mix(bounds.Min().x, bounds.Max().x, *x) + shift.x;
  if (y) position.y = glm::mix(bounds.Min().y, bounds.Max().y, *y) + shift.y;
  object.SetLocalPosition(position);
}

void MatchWidgetPosition::OnEnable() {
  if (widgetToMatch) widgetToMatch->onChange += {this, &MatchWidgetPosition::Reposition};
}

void MatchWidgetPosition::OnDisable() {
  if (widgetToMatch) widgetToMatch->onChange -= {this, &MatchWidgetPosition::Reposition};
}

}  // namespace Hux
