#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/ui/view/ViewComponent.h"

namespace ReactiveViewLayer {

class ViewHierarchyNode;
using NodePtr = std::shared_ptr<ViewHierarchyNode>;

// A rendered element, with its component and its object.
class ViewHierarchyNode {
 public:
  explicit ViewHierarchyNode(ElementPtr element) : Element(std::move(element)) {}
  ~ViewHierarchyNode();

  ViewHierarchyNode* Parent = nullptr;
  PooledList<NodePtr> Children;  // a component has only one, the root that it rendered
  ElementPtr Element;
  std::unique_ptr<ViewComponent> BackingViewComponent;
  Ref<ViewComponent> ParentViewComponent;               // the component that rendered this node
  Ref<SceneObject> BackingGameObject;                   // null until it is made
  std::shared_ptr<const GameObjectProperties> Applied;  // the properties last applied to the object
  bool FailedToLoadPrefab = false;

  void AddChild(NodePtr child);
  // The IDs from the root down to this node, for log lines.
  std::string FullPath() const;

  // Returns true if the new node can take over the component and the object of the old one.
  static bool AreSimilar(const ViewHierarchyNode* oldNode, const ViewHierarchyNode& newNode);
};

}  // namespace ReactiveViewLayer
