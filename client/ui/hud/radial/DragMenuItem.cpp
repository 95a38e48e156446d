/*
 * Keeps an object under the finger while it is dragged, then restores the local position saved
 * when the drag began.
 */
#include "client/ui/hud/radial/DragMenuItem.h"

#include "engine/core/Class.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Touch.h"

REGISTER_CLASS(DragMenuItem, engine::Component);

void DragMenuItem::OnDragStart() {
  m_startPosition = Owner().LocalPosition();
  engine::NotifyAll("DragMenuItem.OnDraggedStart", OnDraggedStart, this);
}

void DragMenuItem::OnDrag(engine::Vector2) {
  if (!Owner().Parent()) return;
  Owner().SetLocalPosition({toolkit::CurrentTouch()->PositionIn(*Owner().Parent()), 0});
  engine::NotifyAll("DragMenuItem.OnDragged", OnDragged, this);
}

void DragMenuItem::OnDragEnd() {
  // Listeners run before the reset, so they still see where the object was dropped.
  engine::NotifyAll("DragMenuItem.OnDraggedEnd", OnDraggedEnd, this);
  Owner().SetLocalPosition(m_startPosition);
}
