/*
 * Compares two objects by their place in the tree: lifts the deeper one to the level of the other,
 * then climbs with both until they are siblings.
 */
#include "toolkit/core/TreeOrder.h"

namespace toolkit {

using engine::SceneObject;

int TreeDepth(const SceneObject& object) {
  int depth = 0;
  for (const SceneObject* above = object.Parent(); above; above = above->Parent()) ++depth;
  return depth;
}

bool ComesBefore(const SceneObject& a, const SceneObject& b) {
  if (&a == &b) return false;
  const SceneObject *atA = &a, *atB = &b;
  const int ahead = TreeDepth(a) - TreeDepth(b);
  for (int i = 0; i < ahead; ++i) atA = atA->Parent();
  for (int i = 0; i < -ahead; ++i) atB = atB->Parent();
  // A negative value means that `a` is higher up, and parents come first.
  if (atA == atB) return ahead < 0;  // one is an ancestor of the other
  while (atA->Parent() != atB->Parent()) {
    atA = atA->Parent();
    atB = atB->Parent();
  }
  // Two roots have no sibling order, so their ids decide.
  return atA->Parent() ? atA->SiblingIndex() < atB->SiblingIndex() : atA->InstanceId() < atB->InstanceId();
}

}  // namespace toolkit
