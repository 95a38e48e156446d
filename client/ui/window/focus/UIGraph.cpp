/*
 * Finds the items of a graph, links them and converts them to and from JSON. Initialize either
 * derives the links from positions or reads them from `serializedData`. Both ways first store the
 * complete list with SetItems and set the links afterwards, because links are pointers into that
 * list. Derived links lead to the nearest item in each direction; a call to AssignLink marks the
 * links as custom, and only then does Serialize write them out.
 */
#include "client/ui/window/focus/UIGraph.h"

#include <cmath>

#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "toolkit/core/Panel.h"
#include "toolkit/input/TouchCamera.h"

namespace Hux {

using engine::Json;
using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(UIGraph, engine::Component);

ControllerInputHandler* UIGraph::GraphItem::Control() const {
  // Also null if the component is not a handler.
  return dynamic_cast<ControllerInputHandler*>(uiObject.component());
}

// ---- The controls

void UIGraph::Initialize() {
  if (serializedData.IsNull()) {
    AutoGenerateLinks();
  } else {
    Deserialize(serializedData);
  }
}

void UIGraph::SetItems(std::vector<GraphItem> items) {
  // Links and `graphItems_` point into this vector, so it must not grow or be reordered
  // afterwards. Replacing it invalidates all earlier item pointers.
  items_ = std::move(items);
  graphItems_.clear();
  for (GraphItem& item : items_) graphItems_.push_back(&item);
}

void UIGraph::AutoGenerateLinks() {
  autoLink_ = true;
  SetItems(GetGraphItems());
  for (GraphItem& item : items_) {
    for (const Link link : kLinks) {
      // Links need not be mutual. With A at (0, 0), B at (0.3, 0) and D at (0.1, 0.3), Right leads
      // from D to B, but Left leads from B to A, which is nearer than D.
      item.links[Index(link)] = GetClosestItem(item.uiPosition, GetItemsInDirection(item, link));
    }
  }
}

void UIGraph::AssignLink(GraphItem& start, Link link, GraphItem* target) {
  start.links[Index(link)] = target;
  // One assigned link is enough for all links to be stored, including the derived ones.
  autoLink_ = false;
}

std::optional<UIGraph::Link> UIGraph::LinkOf(FocusManager::UIInput input) {
  using UIInput = FocusManager::UIInput;
  switch (input) {
    case UIInput::Up: return Link::Up;
    case UIInput::Down: return Link::Down;
    case UIInput::Left: return Link::Left;
    case UIInput::Right: return Link::Right;
    default: return {};
  }
}

// ---- Positions

Vector2 UIGraph::GetUiPosition(engine::SceneObject* object) {
  // The camera is kept once found; until then, each call searches again.
  if (!uiCamera_) {
    const auto* touchCamera = Owner().GetInParents<toolkit::TouchCamera>();
    uiCamera_ = touchCamera ? touchCamera->GetCamera() : nullptr;
  }
  if (!uiCamera_) {
    engine::log::Error("No UI Camera could be found.");
    return Vector2(0);
  }
  // Stored items whose object was not found get the middle of the screen.
  if (!object) return Vector2(0.5f);
  const auto* panel = object->Get<toolkit::Panel>();
  // Scrolling moves the panel's object; `clipOffset` compensates for that.
  const Vector2 center = panel && panel->HasClipping() ? panel->clipOffset : Vector2(0);
  return Vector2(uiCamera_->WorldToViewport(object->ToWorld(Vector3(center, 0))));
}

bool UIGraph::IsOnScreen(const Vector2& position) {
  return position.x >= 0 && position.x <= 1 && position.y >= 0 && position.y <= 1;
}

// Each direction covers 150 degrees, so a diagonal target lies in two directions.
bool UIGraph::IsInDirection(const Vector2& from, Link link, const Vector2& to) {
  const Vector2 offset = to - from;
  // From 0 for a level offset to 90 for a vertical one, whatever the signs. An offset of (1, 0.5)
  // gives about 27, which is over 15 and under 75, so it counts as both Up and Right.
  const float steepness = glm::degrees(std::atan2(std::abs(offset.y), std::abs(offset.x)));
  switch (link) {
    case Link::Up: return offset.y > 0 && steepness > 15;
    case Link::Down: return offset.y < 0 && steepness > 15;
    case Link::Left: return offset.x < 0 && steepness < 75;
    case Link::Right: return offset.x > 0 && steepness < 75;
  }
  engine::log::Error("IsInDirection > Unhandled Link: '{}'", static_cast<int>(link));
  return false;
}

std::vector<UIGraph::GraphItem*> UIGraph::GetItemsInDirection(const GraphItem& item, Link link) const {
  std::vector<GraphItem*> found;
  for (GraphItem* other : graphItems_) {
    // Items at exactly the same position lie in no direction from each other, so derived links
    // never join them.
    if (other != &item && IsInDirection(item.uiPosition, link, other->uiPosition)) found.push_back(other);
  }
  return found;
}

UIGraph::GraphItem* UIGraph::GetClosestItem(const Vector2& position, const std::vector<GraphItem*>& items) {
  const auto distance = [&](const GraphItem* item) {
    const Vector2 offset = item->uiPosition - position;
    // The squared distance gives the same order, without a square root.
    return glm::dot(offset, offset);
  };
  // Among equally near items, the first in the list wins.
  const auto closest = std::ranges::min_element(items, {}, distance);
  return closest == items.end() ? nullptr : *closest;
}

// ---- Serialization

int UIGraph::GetSerializationID(const GraphItem* item) const { return engine::IndexOf(graphItems_, item); }

UIGraph::GraphItem* UIGraph::GetItemBySerializationID(std::int64_t id) {
  // IDs come from stored data and may be out of range; a missing link arrives as -1.
  return id >= 0 && id < std::ssize(graphItems_) ? graphItems_[id] : nullptr;
}

Json UIGraph::Serialize() const {
  auto data = Json::Table({{"autoLink", autoLink_}});
  // Derived links are left out, since they can be found again from the positions.
  if (autoLink_) return data;
  Json items = Json::List();
  for (const GraphItem* item : graphItems_) {
    Json links = Json::Table();
    for (const Link link : kLinks) {
      const int id = GetSerializationID(GetLink(*item, link));
      // A link without a target is omitted, and reads back as -1.
      if (id >= 0) links.Set(engine::EnumName(link), id);
    }
    items.Append(Json::Table({{"obj", item->uiObject.Serialize(Owner())}, {"links", links}}));
  }
  data.Set("graphItems", items);
  return data;
}

void UIGraph::Deserialize(const Json& data) {
  autoLink_ = data["autoLink"].Bool(true);
  if (autoLink_) return AutoGenerateLinks();

  const Json& storedItems = data["graphItems"];
  std::vector<GraphItem> items;
  for (const Json& item : storedItems.Items()) {
    const UIObject object(&Owner(), item["obj"]);
    items.push_back({object, GetUiPosition(object.sceneObject())});
  }
  SetItems(std::move(items));
  // Links need a second pass, because an item may refer to a later one: item 0 can link to item 1.
  for (std::size_t i = 0; i < items_.size(); ++i) {
    for (const Link link : kLinks) {
      items_[i].links[Index(link)] =
          GetItemBySerializationID(storedItems[i]["links"][engine::EnumName(link)].Integer(-1));
    }
  }
  // Comes last, because stored indices also count the items without an object. If item 1 of three
  // were dropped earlier, a link to 2 would find nothing. The dropped items stay in `items_`, so
  // links to them remain valid pointers.
  std::erase_if(graphItems_, [](const GraphItem* item) { return !item->uiObject.sceneObject(); });
}

}  // namespace Hux
