/*
 * Places an object so that a chosen point of its widget meets a chosen point of the parent's
 * widget, plus an offset.
 */
#include "client/ui/kit/AnchorViewComponent.h"

#include "toolkit/core/Widget.h"

// Returns the offset from the center of a widget to `location`.
static engine::Vector2 OffsetTo(AnchorViewProps::Location location, engine::Vector2 halfSize) {
  switch (location) {
    case AnchorViewProps::Location::TopRight: return halfSize;
    case AnchorViewProps::Location::TopLeft: return {-halfSize.x, halfSize.y};
    default: return engine::Vector2(0);
  }
}

void AnchorViewComponent::ComponentDidMount() {
  engine::SceneObject& object = *refGameObject;
  const engine::SceneObject* parent = object.Parent();
  const auto* parentWidget = parent ? parent->Get<toolkit::Widget>() : nullptr;
  const auto* widget = object.Get<toolkit::Widget>();
  // With a 200x100 parent, a 40x20 widget at scale 0.5 and TopRight for both, the position is
  // (100, 50) - (10, 5) = (90, 45). A missing widget counts as having no size.
  engine::Vector2 position = props->Offset;
  if (parentWidget) {
    position += OffsetTo(props->ParentLocation, {parentWidget->Width() / 2, parentWidget->Height() / 2});
  }
  if (widget) {
    position -=
        OffsetTo(props->SourceLocation, engine::Vector2(widget->Width(), widget->Height()) * props->Scale * 0.5f);
  }
  object.SetLocalScale(engine::Vector3(props->Scale));
  object.SetLocalPosition({position, 0});
}
