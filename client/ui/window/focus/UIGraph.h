#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/window/focus/ControllerInputHandler.h"
#include "client/ui/window/UIObject.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"

namespace Hux {

// Links each control of a screen to its neighbors. By default, the links follow from the positions of the controls. A
// template can define them instead; there, the value of a link is the index of the target in the list:
//
//   "UIControlGraph": { "serializedData": { "autoLink": false, "graphItems": [
//     { "obj": { "path": "Buy", "type": "Component", "componentType": "BasicInputHandler" }, "links": { "Right": 1 } },
//     { "obj": { "path": "Sell", "type": "Component", "componentType": "BasicInputHandler" }, "links": { "Left": 0 } }
//   ] } }
class UIGraph : public engine::Component {
 public:
  enum class Link : std::uint8_t { Up, Down, Left, Right };
  static std::optional<Link> LinkOf(FocusManager::UIInput input);  // none for Action and Back
  struct GraphItem {
    UIObject uiObject;
    // Position on the screen when the control was found, from (0, 0) at the bottom left to (1, 1).
    engine::Vector2 uiPosition{0};
    std::array<GraphItem*, 4> links = {};     // by Link; null: no control in that direction
    ControllerInputHandler* Control() const;  // null if it was destroyed
  };

  engine::Json serializedData;  // null: derives the links from positions

  void Initialize();         // finds the controls, and links them as `serializedData` says
  void AutoGenerateLinks();  // finds the controls, and links them by their positions
  // The order is fixed, because stored links refer to it. The pointers are valid until the controls are found again.
  const std::vector<GraphItem*>& graphItems() const { return graphItems_; }

  static GraphItem* GetLink(const GraphItem& item, Link link) { return item.links[Index(link)]; }
  void AssignLink(GraphItem& start, Link link, GraphItem* target);
  static bool IsInDirection(const engine::Vector2& from, Link link, const engine::Vector2& to);
  std::vector<GraphItem*> GetItemsInDirection(const GraphItem& item, Link link) const;
  static GraphItem* GetClosestItem(const engine::Vector2& position, const std::vector<GraphItem*>& items);

  engine::Vector2 GetUiPosition(engine::SceneObject* object);
  static bool IsOnScreen(const engine::Vector2& position);

  virtual engine::Json Serialize() const;
  virtual void Deserialize(const engine::Json& data);

  static void describe(auto& type) { Fields<&UIGraph::serializedData>(type); }

 protected:
  virtual std::vector<GraphItem> GetGraphItems() = 0;   // returns the controls, without links
  int GetSerializationID(const GraphItem* item) const;  // -1 if it is not in the list
  GraphItem* GetItemBySerializationID(std::int64_t id);

 private:
  static constexpr Link kLinks[] = {Link::Up, Link::Down, Link::Left, Link::Right};
  static constexpr std::size_t Index(Link link) { return static_cast<std::size_t>(link); }
  void SetItems(std::vector<GraphItem> items);

  std::vector<GraphItem> items_;  // includes controls without an object, because links may still lead through them
  std::vector<GraphItem*> graphItems_;
  bool autoLink_ = true;
  engine::Ref<engine::Camera> uiCamera_;
};

}  // namespace Hux
