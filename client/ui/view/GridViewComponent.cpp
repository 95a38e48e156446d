/*
 * Puts the children into the component's root, each moved to its cell; the position is written to
 * the child's own placement, replacing what was set there.
 */
#include "client/ui/view/GridViewComponent.h"

namespace ReactiveViewLayer {

ElementPtr GridViewComponent::Render() {
  const engine::Vector2 size(props->elementWidth, props->elementHeight);
  const toolkit::Cells cells{props->arrangement, size, props->maxPerLine, props->pivot};
  const int count = static_cast<int>(children.size());
  ElementPtr root = GetComponentRoot();
  for (int i = 0; i < count; ++i) {
    children[i]->Placement->SetLocalPosition({cells.PositionOf(i, count), 0});
    root->Add(children[i]);
  }
  return root;
}

}  // namespace ReactiveViewLayer
