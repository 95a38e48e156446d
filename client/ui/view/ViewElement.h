#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/ui/view/GameObjectProperties.h"

namespace ReactiveViewLayer {

class ViewClass;
class ViewElement;
using ElementPtr = std::shared_ptr<ViewElement>;

enum class ViewElementFlags : unsigned {
  None = 0,
  RequiresReference = 1,           // the surrounding component finds the element's object in its `refs`
  BorrowComponentGameObject = 2,   // the element has no object of its own, but uses the component's
  LoadPrefabSync = 4,              // loads the template synchronously on use; on the root: all templates of the tree
  AllowMultiFrameInstantiate = 8,  // objects below the element may be created over several frames
  UsePooledPrefab = 16,            // the element's object comes from a pool and goes back there
  Binding = 32,                    // the element uses an existing object
  UI = 64,                         // the pooled object is made of widgets
  ResizeAndAnchor = 128,           // the template's widget fills the parent's widget
  BindingOptional = 256,           // with Binding: the object may be missing
  PooledUI = UsePooledPrefab | UI,
};
constexpr ViewElementFlags operator|(ViewElementFlags a, ViewElementFlags b) {
  return static_cast<ViewElementFlags>(static_cast<unsigned>(a) | static_cast<unsigned>(b));
}

// One node of a view's description. Elements are created by the functions of ViewContext and combined with Add. The
// same element may be used in several positions.
class ViewElement {
 public:
  std::string ID;      // unique among its siblings; also the name of its object
  std::string Prefab;  // the address of the template that its object is made of
  const ViewClass* ComponentType = nullptr;
  ViewElementFlags Flags = ViewElementFlags::None;
  PooledList<ElementPtr> Children;

  std::shared_ptr<void> Props;                // properties of its component
  GameObjectProperties* Placement = nullptr;  // the part of Props that applies to the object

  bool HasFlags(ViewElementFlags flags) const {
    return (static_cast<unsigned>(Flags) & static_cast<unsigned>(flags)) == static_cast<unsigned>(flags);
  }
  ElementPtr AddChild(ElementPtr child) { return Children.emplace_back(std::move(child)); }  // returns the child
  ElementPtr Add(ElementPtr child) { return AddChild(std::move(child)); }
};

}  // namespace ReactiveViewLayer
