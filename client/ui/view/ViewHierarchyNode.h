#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"

namespace ReactiveViewLayer {

class ViewHierarchyNode;
using NodePtr = std::shared_ptr<ViewHierarchyNode>;

// An element that has been rendered, with what came of it.
class ViewHierarchyNode {
 public:
  explicit ViewHierarchyNode(ElementPtr element) : Element(std::move(element)) {}
  ~ViewHierarchyNode();

  ViewHierarchyNode* Parent = nullptr;
  PooledList<NodePtr> Children;  // of a component: the one that it rendered
  ElementPtr Element;
  std::unique_ptr<ViewComponent> BackingViewComponent;
  Ref<ViewComponent> ParentViewComponent;  // whose render this node is part of
  Ref<SceneObject> BackingGameObject;      // null until it is made
  std::shared_ptr<const GameObjectProperties> Applied;  // what that was last told
  bool FailedToLoadPrefab = false;

  void AddChild(NodePtr child);
  // The IDs from the root down to this node, for log lines.
  std::string FullPath() const;

  // Whether what the old one has serves the new one too.
  static bool AreSimilar(const ViewHierarchyNode* old, const ViewHierarchyNode& now);
};

}  // namespace ReactiveViewLayer
