/*
 * Collects the controls below a graph's object and moves the focus among them. HandleInput offers
 * an input to the focused control first, and follows a link only if the control declines it.
 * Changes of focus go through SetActiveChild, which takes the focus from the old control before
 * giving it to the new one. The items and their links live in the base class; this class adds the
 * reference to the focused control.
 */
#include "client/ui/window/focus/UIControlGraph.h"

#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/scroll/CenterOnChild.h"

namespace Hux {

using engine::SceneObject;
using engine::Vector2;

REGISTER_CLASS(UIControlGraph, UIGraph);

// ---- The controls

std::vector<UIGraph::GraphItem> UIControlGraph::GetGraphItems() {
  std::vector<GraphItem> items;
  for (ControllerInputHandler* handler : Util::FindAllComponents<ControllerInputHandler>(&Owner())) {
    SceneObject* object = handler->sceneObject();
    if (object == &Owner() || (!allowInactiveControls && !object->IsActive())) continue;
    // The search for an object that has its own graph starts at its parent, otherwise it would
    // find itself and be missing from the graph around it. Controls inside a nested graph find
    // that graph first and are skipped here.
    const SceneObject* searchStart = object->Get<UIControlGraph>() ? object->Parent() : object;
    if (searchStart->GetInParents<UIControlGraph>() != this) continue;
    const Vector2 position = GetUiPosition(object);
    if (!allowOffscreenControls && !IsOnScreen(position)) continue;
    // The handler interface is cast across to the engine object that implements it, which is what
    // UIObject stores.
    items.push_back({UIObject(dynamic_cast<engine::Object*>(handler)), position});
  }
  return items;
}

Vector2 UIControlGraph::GetBoundsCenterPoint() const {
  if (graphItems().empty()) return Vector2(0.5f);
  Vector2 minCorner = graphItems()[0]->uiPosition;
  Vector2 maxCorner = minCorner;
  for (const GraphItem* item : graphItems()) {
    minCorner = glm::min(minCorner, item->uiPosition);
    maxCorner = glm::max(maxCorner, item->uiPosition);
  }
  // The middle of the bounding box, not the average: controls at x = 0.1, 0.2 and 0.9 give 0.5,
  // not 0.4.
  return (minCorner + maxCorner) * 0.5f;
}

// ---- The focus

void UIControlGraph::SetFocus(bool isFocused) {
  if (isFocused) {
    AssignDefaultItem();
  } else {
    // The last control is not remembered, so a graph that gets the focus again starts from its
    // default item.
    SetActiveChild(nullptr);
  }
  engine::NotifyAll("UIControlGraph.OnFocus", OnFocus, isFocused);
}

void UIControlGraph::SetActiveChild(ControllerInputHandler* child) {
  if (activeChild_) activeChild_->SetFocus(false);
  activeChild_ = child;
  // Clearing the focus ends here, so the list stays scrolled where it was.
  if (!child) return;
  child->SetFocus(true);
  if (auto* center = Owner().Get<toolkit::CenterOnChild>()) center->CenterOn(child->sceneObject());
}

void UIControlGraph::SetActiveControl(ControllerInputHandler* handler) {
  const bool isKnown = engine::Contains(graphItems(), handler, &GraphItem::Control);
  if (handler && isKnown) SetActiveChild(handler);
}

void UIControlGraph::AssignDefaultItem() {
  if (graphItems().empty()) return;
  if (defaultInputHandler && defaultInputHandler->IsEnabled()) return SetActiveChild(defaultInputHandler.Get());
  // If no control is enabled, the loop ends without touching the current focus.
  for (const GraphItem* item : graphItems()) {
    ControllerInputHandler* control = item->Control();
    if (control && control->IsEnabled()) return SetActiveChild(control);
  }
}

UIGraph::GraphItem* UIControlGraph::GetActiveGraphItem() const {
  return activeChild_ ? engine::Find(graphItems(), activeChild_.Get(), &GraphItem::Control) : nullptr;
}

bool UIControlGraph::HandleInput(FocusManager::UIInput input) {
  if (!IsEnabled()) return false;
  // Controls are found at the first input if nobody called Initialize before.
  if (graphItems().empty()) Initialize();
  // This input is used up by placing the focus. With A, B and C in a row and B focused but
  // disabled, Right goes to A, and only the next Right moves on to C.
  if (!activeChild_ || !activeChild_->IsEnabled()) {
    AssignDefaultItem();
    return activeChild_ != nullptr;
  }
  if (activeChild_->HandleInput(input)) return true;
  const auto link = LinkOf(input);
  // Action and Back have no link, so they return false when the control declines them.
  return link && Follow(*link);
}

// Moves the focus along a link, skipping disabled controls. Remembers visited controls, because links from templates
// may form circles.
bool UIControlGraph::Follow(Link link) {
  const GraphItem* item = GetActiveGraphItem();
  if (!item) {
    engine::log::Error("currentGraphItem is null? That's not supposed to happen?");
    engine::log::Info("{}", activeChild_ ? "activeChild:" + UIUtils::GetFullName(activeChild_->sceneObject())
                                         : "activeChild is null.");
    return false;
  }
  std::vector<const GraphItem*> visited;
  // If A leads to C, and C and B lead to each other while both are disabled, the loop visits C and
  // B, meets C again and stops. The starting item is not recorded, so a circle may give it the
  // focus again.
  for (item = GetLink(*item, link); item && !engine::Contains(visited, item); item = GetLink(*item, link)) {
    visited.push_back(item);
    ControllerInputHandler* control = item->Control();
    if (!control || !control->IsEnabled()) continue;
    SetActiveChild(control);
    return true;
  }
  return false;
}

// ---- Serialization

engine::Json UIControlGraph::Serialize() const {
  engine::Json data = UIGraph::Serialize();
  data.Set("allowOffscreenControls", allowOffscreenControls);
  data.Set("allowInactiveControls", allowInactiveControls);
  const auto defaultItem = std::ranges::find(graphItems(), defaultInputHandler.Get(), &GraphItem::Control);
  // The null check is needed because a null default would match an item whose control was
  // destroyed.
  if (defaultInputHandler && defaultItem != graphItems().end())
    data.Set("defaultInputHandler", GetSerializationID(*defaultItem));
  return data;
}

void UIControlGraph::Deserialize(const engine::Json& data) {
  UIGraph::Deserialize(data);
  allowOffscreenControls = data["allowOffscreenControls"].Bool();
  allowInactiveControls = data["allowInactiveControls"].Bool();
  // The ID is an index into the list that the base class has just filled, so this has to follow
  // its Deserialize. A missing entry reads as -1 and gives no default.
  const GraphItem* defaultItem = GetItemBySerializationID(data["defaultInputHandler"].Integer(-1));
  defaultInputHandler = defaultItem ? defaultItem->Control() : nullptr;
}

}  // namespace Hux
