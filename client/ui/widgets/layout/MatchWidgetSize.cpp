/*
 * Copies the size of a widget or a container to a widget, a scale, a collider or a clip region on
 * its own object. While enabled, it listens to the source, and each change runs Resize, which
 * measures the source, converts the size to own units if asked, applies limits, tiling and offset,
 * and sets one or both axes. Listeners for readiness are told only after a size has been applied.
 */
#include "client/ui/widgets/layout/MatchWidgetSize.h"

#include <algorithm>
#include <cmath>

#include "client/ui/widgets/UIUtils.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/Panel.h"
#include "toolkit/text/Label.h"

namespace Hux {

REGISTER_CLASS(MatchWidgetSize, engine::Component);

using engine::SceneObject;
using engine::Vector3;
using engine::Vector4;
using toolkit::Panel;
using toolkit::Widget;

void MatchWidgetSize::Resize() {
  // Set before the checks, so it records that an attempt was made, not that it succeeded.
  isMatched_ = true;
  if (!widgetToMatch && !containerToMatch) {
    engine::log::Warning("MatchWidgetSize on '{}' has nothing assigned to match", UIUtils::GetFullName(&Owner()));
    return;
  }
  Size size = Measure();
  if (resizeInWorldSpace) {
    // Own units depend on the local scale, so a scale set from them would alter the very measure
    // it came from.
    if (whatToResize == WhatToResize::LocalScale) {
      engine::log::Error("Missing something to match size of for 'MatchWidgetSize' on '{}'",
                         UIUtils::GetFullName(&Owner()));
      return;
    }
    size = ToOwnUnits(size);
  } else if (size.width == 0 || size.height == 0) {
    return;  // the source has no size yet
  }
  // Each test rules out the opposite direction, so any other value sets both axes. The offset is
  // added after the limits and can exceed them: a size of 150 with a maxSize of 100 and an offset
  // of 10 gives 110.
  if (matchDirection != MatchDirection::Horizontal) Apply(1, Adjust(size.height) + offset);
  if (matchDirection != MatchDirection::Vertical) Apply(0, Adjust(size.width) + offset);
  NotifyReady();
}

MatchWidgetSize::Size MatchWidgetSize::Measure() const {
  if (containerToMatch) return {containerToMatch->Width(), containerToMatch->Height()};
  auto* label = dynamic_cast<toolkit::Label*>(widgetToMatch.Get());
  // The printed size is used only to resize a widget. Other targets get the full size of the
  // label's widget.
  if (!label || labelUsesWidgetCorners || whatToResize != WhatToResize::Widget) {
    return {widgetToMatch->Width(), widgetToMatch->Height()};
  }
  const engine::Vector2 printedSize = label->PrintedSize();
  return {static_cast<int>(std::lrint(printedSize.x)), static_cast<int>(std::lrint(printedSize.y))};
}

// Converts a size of the source to units of this object.
MatchWidgetSize::Size MatchWidgetSize::ToOwnUnits(const Size& size) const {
  const SceneObject& source = widgetToMatch ? widgetToMatch->Owner() : containerToMatch->Owner();
  // A w of 0 leaves out the translation, since a size has no position. A width of 50 in a source
  // scaled by 2 becomes 100 for an unscaled object.
  const Vector3 own(source.MatrixTo(&Owner()) * Vector4(size.width, size.height, 0, 0));
  return {static_cast<int>(std::lrint(own.x)), static_cast<int>(std::lrint(own.y))};
}

// A limit of 0 or less is off. The maximum is applied after the minimum and wins if they conflict.
int MatchWidgetSize::Adjust(int size) const {
  if (minSize > 0) size = std::max(size, minSize);
  if (maxSize > 0) size = std::min(size, maxSize);
  if (tileSize > 1) size += tileSize - size % tileSize;
  return size;
}

// Sets one axis of a size, but only if it changes: each call notifies listeners.
template <class Object, class Value>
static void SetAxis(Object& object, Value (Object::*get)() const, void (Object::*set)(const std::decay_t<Value>&),
                    int axis, int size) {
  std::decay_t<Value> value = (object.*get)();
  // Compares rounded values, so a current 99.6 counts as 100 and stays as it is.
  if (std::lrint(value[axis]) == size) return;
  value[axis] = static_cast<float>(size);
  (object.*set)(value);
}

// Axis 0 is the width and axis 1 the height. If the object lacks the component to resize, nothing
// happens.
void MatchWidgetSize::Apply(int axis, int size) {
  switch (whatToResize) {
    case WhatToResize::Widget:
      if (auto* widget = Owner().Get<Widget>()) {
        if (axis == 0) {
          widget->SetWidth(size);
        } else {
          widget->SetHeight(size);
        }
      }
      break;
    case WhatToResize::LocalScale:
      SetAxis(Owner(), &SceneObject::LocalScale, &SceneObject::SetLocalScale, axis, size);
      break;
    case WhatToResize::ColliderBox:
      if (auto* box = Owner().Get<engine::BoxCollider>()) {
        SetAxis(*box, &engine::BoxCollider::Size, &engine::BoxCollider::SetSize, axis, size);
      }
      break;
    case WhatToResize::PanelClipping:
      if (auto* panel = Owner().Get<Panel>()) {
        panel->baseClipRegion[2 + axis] = static_cast<float>(size);  // x and y are the center, z and w the size
      }
      break;
  }
}

void MatchWidgetSize::OnEnable() {
  const Action<> resize(this, &MatchWidgetSize::Resize);
  if (widgetToMatch) widgetToMatch->onChange += resize;
  if (containerToMatch) containerToMatch->onChange += resize;
  // The source may have changed while this component was disabled and not listening, so it catches
  // up at once.
  Resize();
}

void MatchWidgetSize::OnDisable() {
  // Built from the same object and method as in OnEnable, so that it matches the listener added
  // there. The source must still be the same one, or its listener stays behind.
  const Action<> resize(this, &MatchWidgetSize::Resize);
  if (widgetToMatch) widgetToMatch->onChange -= resize;
  if (containerToMatch) containerToMatch->onChange -= resize;
  NotifyDeactivated();
}

}  // namespace Hux
