/*
 * Makes its children scrollable by placing them in a content object beside a separate drag area.
 * Mounting sets up the frame, its size and its callbacks; each update then measures the size again
 * and corrects the position only if the bounds of the content changed. `bounds_` links these
 * steps: it holds the bounds at the last correction, and a new contentID clears it. The static
 * functions at the end build such a view with a grid inside and return the grid.
 */
#include "client/ui/kit/SimpleScrollViewComponent.h"

#include "client/ui/view/GenericMessageListener.h"
#include "client/ui/view/GridViewComponent.h"
#include "toolkit/input/Listener.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr SimpleScrollViewComponent::Render() {
  ElementPtr root = GetComponentRoot();
  // The names of both groups must match the Child members through which ComponentDidMount finds
  // these objects.
  root->Add(Group("DragCollider"));
  ElementPtr content = root->Add(Group("ScrollView"));
  for (const ElementPtr& child : children) content->Add(child);
  return root;
}

void SimpleScrollViewComponent::ComponentDidMount() {
  // Must come first: the lines below use the panel and the scroll view of the frame.
  frame_.SetUp(*scrollViewGO, *dragScrollGO, props->movement, props->contentPivot);
  frame_.panel->clipping = props->clipping;
  // One flag alone has no effect; both must be set.
  frame_.panel->widgetsAreStatic = props->widgetsAreStatic && props->skipUpdateIfWidgetsAreStatic;
  frame_.scrollView->dampenStrength = props->dampenStrength;
  toolkit::Listener::Get(*dragScrollGO).onClick = {this, &SimpleScrollViewComponent::OnTapped};
  UpdatePanelDepth();
  UpdateSize();
  frame_.NotifyContentReady();
  ReactiveViewLayer::GenericMessageListener::Get(*refGameObject).onMessage = {
      this, &SimpleScrollViewComponent::HandleMessage};
  KeepInBounds();
  if (props->resetPosition) frame_.scrollView->ResetPosition();
}

void SimpleScrollViewComponent::UpdateSize() {
  engine::Vector2 size(props->width, props->height);
  const engine::SceneObject* parent = refGameObject->Parent();
  if (const auto* parentWidget = parent ? parent->GetInParents<toolkit::Widget>() : nullptr) {
    // A size of 0 is replaced for each axis separately. Without a parent widget it stays 0.
    if (size.x == 0) size.x = static_cast<float>(parentWidget->Width());
    if (size.y == 0) size.y = static_cast<float>(parentWidget->Height());
  }
  // Uses the size resolved above, so a collider left at -1 also follows the parent widget. A
  // collider size of 0 is taken literally.
  const engine::Vector2 dragAreaSize(props->colliderWidth > -1 ? props->colliderWidth : size.x,
                                     props->colliderHeight > -1 ? props->colliderHeight : size.y);
  frame_.SetSize(size, dragAreaSize, props->softness);
  frame_.RedirectDragScrolls();
}

void SimpleScrollViewComponent::UpdatePanelDepth() {
  const auto* parentPanel = refGameObject->GetInParents<toolkit::Panel>();
  // A positive depth in the props wins. Otherwise a panel inside one of depth 5 gets 6, and one
  // without a surrounding panel gets 1.
  frame_.panel->depth = props->panelDepth > 0 ? props->panelDepth : parentPanel ? parentPanel->depth + 1 : 1;
}

void SimpleScrollViewComponent::HandleMessage(const std::string& message) {
  // The depth may be derived from the surrounding panel, so it is computed again when that
  // changes.
  if (message == "PanelDepthChanged") UpdatePanelDepth();
}

void SimpleScrollViewComponent::OnTapped(engine::SceneObject* object) {
  if (props->onClickCB) props->onClickCB(object);
}

void SimpleScrollViewComponent::ComponentWillUpdate(const Properties& newProps) {
  // `props` still holds the old values here. Before the view is mounted there is nothing to move.
  if (newProps.contentID == props->contentID || !frame_.scrollView) return;
  frame_.MoveTo(engine::Vector3(0));
  // Forgets the old bounds, so that ComponentDidUpdate sees a difference and calls KeepInBounds
  // for the new content.
  bounds_ = engine::Vector4(0);
}

void SimpleScrollViewComponent::ComponentDidUpdate() {
  UpdateSize();
  // Discards the cached bounds, since the children may have changed; the comparison below needs
  // current ones.
  frame_.scrollView->InvalidateBounds();
  if (glm::distance(frame_.scrollView->Bounds(), bounds_) > 1) KeepInBounds();  // needless calls would stop a fling
}

void SimpleScrollViewComponent::KeepInBounds() {
  frame_.scrollView->RestrictWithinBounds(true);
  // Read after the correction, so that the next update compares with the final state.
  bounds_ = frame_.scrollView->Bounds();
}

engine::Vector3 SimpleScrollViewComponent::ToScrollVector(float position) const {
  const bool isVertical = props->movement == toolkit::ScrollView::Movement::Vertical;
  return isVertical ? engine::Vector3(0, position, 0) : engine::Vector3(position, 0, 0);
}

// ---- Grids that scroll

ElementPtr SimpleScrollViewComponent::AddHorizontalScrollingGrid(const ElementPtr& parent, int width, int height,
                                                                 int elementWidth, toolkit::Pivot contentPivot,
                                                                 engine::Vector2 softness) {
  // No contentID is passed, so it keeps its default and rendering again does not scroll back to
  // the start.
  const auto scroller =
      parent->Add(Element<SimpleScrollViewComponent>("Scroller", {.movement = toolkit::ScrollView::Movement::Horizontal,
                                                                  .contentPivot = contentPivot,
                                                                  .width = static_cast<float>(width),
                                                                  .height = static_cast<float>(height),
                                                                  .softness = softness}));
  // The offset puts the first cell at the left edge: with cells of 100 in a width of 300 it is
  // (100 - 300) / 2 = -100, so the cell spans -150 to -50. The horizontal softness moves it
  // inwards, out of the faded border.
  return scroller->Add(Element<ReactiveViewLayer::GridViewComponent>(
      "GridView",
      {.elementWidth = elementWidth,
       .pivot = toolkit::Pivot::Left,
       .arrangement = toolkit::Cells::Arrangement::Horizontal},
      GOP().SetLocalPosition({static_cast<float>(elementWidth - width) / 2 + softness.x, 0, 0})));
}

ElementPtr SimpleScrollViewComponent::AddVerticalScrollingGrid(const ElementPtr& parent, int width, int height,
                                                               int elementHeight, const std::string& contentID,
                                                               toolkit::Pivot contentPivot) {
  const auto scroller =
      parent->Add(Element<SimpleScrollViewComponent>("Scroller", {.contentID = contentID,
                                                                  .contentPivot = contentPivot,
                                                                  .width = static_cast<float>(width),
                                                                  .height = static_cast<float>(height)}));
  // Here the first cell goes to the upper edge: (300 - 100) / 2 = 100 for cells of 100 in a height
  // of 300, so it spans 50 to 150.
  return scroller->Add(Element<ReactiveViewLayer::GridViewComponent>(
      "GridView",
      {.elementHeight = elementHeight,
       .pivot = toolkit::Pivot::Top,
       .arrangement = toolkit::Cells::Arrangement::Vertical},
      GOP().SetLocalPosition({0, static_cast<float>(height - elementHeight) / 2, 0})));
}
