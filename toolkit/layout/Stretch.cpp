/*
 * Sizes a widget to a fraction of its panel, when it starts and again in each late update, and
 * leaves it alone if the size is already right.
 */
#include "toolkit/layout/Stretch.h"

#include <cmath>

#include "toolkit/core/Panel.h"

namespace toolkit {

REGISTER_CLASS(Stretch, Component);

void Stretch::Apply() {
  auto* widget = Owner().Get<Widget>();
  if (!widget || style == Style::None) return;
  const Vector2 size = Panel::FindOrAdd(Owner()).Size() * relativeSize;
  const int width = style == Style::Vertical ? widget->Width() : static_cast<int>(std::lrint(size.x));
  const int height = style == Style::Horizontal ? widget->Height() : static_cast<int>(std::lrint(size.y));
  if (width == widget->Width() && height == widget->Height()) return;
  // Scalable is not derived from Widget, so only a cast at run time can tell whether this widget
  // is both.
  if (auto* shape = dynamic_cast<Scalable*>(widget)) {
    shape->ScaleDimensions(width, height);
  } else {
    widget->SetDimensions(width, height);
  }
}

}  // namespace toolkit
