/*
 * Builds the clipping panel, the scroll view and the drag area, and moves the content. SetUp has
 * to run first, because the other methods use the objects it stores. A running spring would work
 * against a plain change of position, so each method that moves the content decides what becomes
 * of the spring.
 */
#include "client/ui/kit/ScrollFrame.h"

#include "client/core/runtime/Util.h"
#include "client/ui/view/GenericMessageListener.h"
#include "engine/physics/Collider.h"
#include "toolkit/scroll/DragScroll.h"

void ScrollFrame::SetUp(SceneObject& content, SceneObject& dragArea, toolkit::ScrollView::Movement movement,
                        toolkit::Pivot pivot) {
  panel = content.Add<toolkit::Panel>();
  panel->clipping = toolkit::Panel::Clipping::SoftClip;
  scrollView = content.Add<toolkit::ScrollView>();
  scrollView->movement = movement;
  scrollView->contentPivot = pivot;
  scrollView->disableDragIfFits = true;
  dragArea_ = &dragArea;
  // With this flag the collider follows the widget's dimensions, so SetSize changes only the
  // widget.
  dragArea.Add<toolkit::Widget>()->autoResizeBoxCollider = true;
  dragArea.Add<engine::BoxCollider>();
  dragArea.Add<toolkit::DragScroll>()->scrollView = scrollView;
}

void ScrollFrame::SetSize(engine::Vector2 size, engine::Vector2 dragAreaSize, engine::Vector2 softness) const {
  panel->baseClipRegion = {0, 0, size.x, size.y};
  panel->clipSoftness = softness;
  dragArea_->Get<toolkit::Widget>()->SetDimensions(static_cast<int>(dragAreaSize.x), static_cast<int>(dragAreaSize.y));
}

void ScrollFrame::NotifyContentReady() const {
  // SetUp may add the panel after the rows exist, so their areas are told of the new parent before
  // the listeners hear that the content is ready.
  for (auto* area : Hux::Util::FindAllComponents<toolkit::Area>(&scrollView->Owner())) area->ParentHasChanged();
  ReactiveViewLayer::GenericMessageListener::SendMessage(scrollView->Owner(), "UIScrollViewReady");
}

void ScrollFrame::RedirectDragScrolls() const {
  for (auto* drag : Hux::Util::FindAllComponents<toolkit::DragScroll>(&scrollView->Owner())) {
    // A row's own scroll view lies below this content and is kept. A missing one, or one further
    // out, is replaced.
    if (!drag->scrollView || !drag->scrollView->Owner().IsBelow(scrollView->Owner())) drag->scrollView = scrollView;
  }
}

toolkit::SpringPanel* ScrollFrame::Spring() const {
  auto* spring = panel->Owner().Get<toolkit::SpringPanel>();
  // A disabled spring still holds its old target, which must not pass for a destination.
  return spring && spring->IsEnabled() ? spring : nullptr;
}

engine::Vector3 ScrollFrame::Destination() const {
  const auto* spring = Spring();
  return spring ? spring->target : panel->Owner().LocalPosition();
}

void ScrollFrame::Shift(const engine::Vector3& offset) const {
  // The target moves by the same offset, otherwise the spring would pull the content back.
  if (auto* spring = Spring()) spring->target += offset;
  panel->Scroll(offset);
}

void ScrollFrame::MoveTo(const engine::Vector3& position) const {
  // A spring or momentum left running would carry the content away from the new position.
  if (auto* spring = Spring()) spring->SetEnabled(false);
  scrollView->currentMomentum = {0, 0};
  panel->Scroll(position - panel->Owner().LocalPosition());
}

void ScrollFrame::SpringTo(const engine::Vector3& position, float strength) const {
  toolkit::SpringPanel::Begin(panel->Owner(), position, strength);
}

void ScrollFrame::SetDraggable(bool draggable) const { dragArea_->SetActive(draggable); }
