/*
 * Flattens the panels and widgets below a top panel into one list and walks it to refresh alpha,
 * anchors and movement. UpdateAreas starts with Collect, which repeats the recursion of Visit only
 * after Invalidate or when the tree version differs. Since outer areas come first, UpdateArea can
 * rely on the lastFinalAlpha_ that the same pass has just given to the parent.
 */
#include "toolkit/core/PanelTree.h"

#include <algorithm>

#include "toolkit/core/Batcher.h"
#include "toolkit/core/Layout.h"

namespace toolkit {

void PanelTree::Collect() {
  if (!top_ || !top_->IsActiveAndEnabled()) return members_.clear();
  const std::uint32_t version = top_->Owner().TreeVersion();
  if (isCollected_ && version == version_) return;
  isCollected_ = true;
  version_ = version;
  members_.clear();
  panels_.clear();
  Visit(top_->Owner(), nullptr, nullptr);
  for (Panel* panel : panels_) {
    // Has to be stable: widgets of equal depth keep the tree order in which Visit added them.
    std::ranges::stable_sort(panel->widgets_, {}, &Widget::Depth);
    panel->InvalidateBatches();
  }
}

void PanelTree::Visit(const SceneObject& object, Panel* panel, Area* parentArea) {
  if (!object.IsActiveInHierarchy()) return;
  if (auto* ownPanel = object.Get<Panel>(); ownPanel && ownPanel->IsEnabled()) {
    panel = ownPanel;
    panel->SetParentArea(parentArea);
    panel->FindParentTargets();
    panel->widgets_.clear();
    panels_.push_back(panel);
    members_.push_back({panel, nullptr, parentArea});
    parentArea = panel;
  }
  Area* holder = nullptr;  // the object's first widget, which becomes the parent area of its children
  for (const auto& component : object.Components()) {
    auto* widget = dynamic_cast<Widget*>(component.get());
    if (auto* layout = widget ? nullptr : dynamic_cast<Layout*>(component.get())) layout->RequestIfTreeChanged();
    if (!widget || !widget->IsEnabled()) continue;
    if (!holder) holder = widget;
    widget->SetParentArea(parentArea);
    widget->FindParentTargets();
    // The old snapshot holds a matrix and geometry in the space of the previous panel, so it
    // cannot be reused here.
    if (widget->panel_ != panel) widget->snapshot_ = {};
    widget->panel_ = panel;
    panel->widgets_.push_back(widget);
    members_.push_back({widget, widget, parentArea});
  }
  for (const auto& child : object.Children()) Visit(*child, panel, holder ? holder : parentArea);
}

bool PanelTree::UpdateAreas() {
  Collect();
  bool hasMoved = false;
  for (const Member& member : members_) {
    engine::Guarded([&] { return "updating " + member.area->ObjectName(); }, [&] { UpdateArea(member, hasMoved); });
  }
  return hasMoved;
}

void PanelTree::UpdateArea(const Member& member, bool& hasMoved) {
  const auto& [area, widget, parentArea] = member;
  if (hasMoved && !area->IsActiveAndEnabled()) return;  // a listener has disabled or destroyed it
  const float outerAlpha = parentArea ? parentArea->lastFinalAlpha_ : 1;
  // A hidden area passes 0 on to everything inside it, whatever the alpha of the inner widgets is.
  area->lastFinalAlpha_ = area->IsOwnShown() ? area->Alpha() * outerAlpha : 0;
  Panel* panel = widget ? widget->panel_.Get() : nullptr;
  // Comes after the alpha, which is therefore updated even for widgets of a panel at rest; only
  // anchors and movement are skipped.
  if (widget && (!panel || panel->IsAtRest())) return;
  hasMoved |= area->FollowAnchors();
  if (!panel || !widget->DetectMovement(*panel)) return;
  hasMoved = true;
  widget->NotifyChange();
}

}  // namespace toolkit
