#include "client/ui/view/ViewHierarchyNode.h"

#include "engine/scene/World.h"

namespace ReactiveViewLayer {

// Keeps the component's memory until the end of the frame: one of its own handlers may have removed it, and still be
// running.
ViewHierarchyNode::~ViewHierarchyNode() {
  if (!BackingViewComponent) return;
  BackingViewComponent->CarryOutDestruction();
  engine::World::FreeAtEndOfFrame(std::move(BackingViewComponent));
}

void ViewHierarchyNode::AddChild(NodePtr child) {
  child->Parent = this;
  child->ParentViewComponent = BackingViewComponent ? BackingViewComponent.get() : ParentViewComponent;
  Children.push_back(std::move(child));
}

std::string ViewHierarchyNode::FullPath() const {
  std::string path = Element->ID;
  for (const ViewHierarchyNode* ancestor = Parent; ancestor; ancestor = ancestor->Parent) {
    if (ancestor->Element->ID != ViewContext::kComponentRoot) path.insert(0, ancestor->Element->ID + ".");
  }
  return path;
}

bool ViewHierarchyNode::AreSimilar(const ViewHierarchyNode* oldNode, const ViewHierarchyNode& newNode) {
  if (!oldNode) return false;
  const ViewElement &a = *oldNode->Element, &b = *newNode.Element;
  if (a.Flags != b.Flags || a.ComponentType != b.ComponentType || a.Prefab != b.Prefab) return false;
  return a.ComponentType || !a.Prefab.empty() || a.ID == b.ID;
}

}  // namespace ReactiveViewLayer
