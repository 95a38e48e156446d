/*
 * Adds the depth of the containing window's panel to the depth of this object's own panel or
 * widget. OnCreate records the object's own depth once, as the offset. OnUpdate then watches the
 * direct parent and applies the sum again when it changes.
 */
#include "client/ui/kit/NoxSetPanelDepth.h"

#include "client/ui/view/GenericMessageListener.h"
#include "client/ui/window/Window.h"
#include "engine/core/Log.h"

REGISTER_CLASS(NoxSetPanelDepth, engine::Component);

void NoxSetPanelDepth::OnCreate() {
  panel = Owner().Get<toolkit::Panel>();
  widget = Owner().Get<toolkit::Widget>();
  // A panel takes precedence over a widget; if there are both, the panel's depth is the offset for
  // both.
  originalPanelDepth = panel ? panel->depth : widget ? widget->Depth() : 0;
}

void NoxSetPanelDepth::OnUpdate() {
  const engine::Ref<engine::SceneObject> parent = Owner().Parent();
  // prevParent starts out empty, so the first update of an object with a parent applies the depth
  // too.
  if (parent != prevParent) SetPanelDepthToParentWindow();
  prevParent = parent;
}

void NoxSetPanelDepth::SetPanelDepthToParentWindow() {
  if (!panel && !widget) {
    engine::log::Error("SetPanelDepthToParentWindow called on a game object with no panel or widget component: {}",
                       ObjectName());
  }
  const auto* window = Owner().GetInParents<Hux::Window>();
  if (!window) {
    return engine::log::Error(
        "SetPanelDepthToParentWindow called when there's no Window in the parent hierarchy. Parent: {}",
        Owner().Parent() ? Owner().Parent()->Name() : "none");
  }
  const auto* windowPanel = window->Owner().Get<toolkit::Panel>();
  if (!windowPanel) {
    return engine::log::Error("SetPanelDepthToParentWindow called when Window has no UIPanel - window is not ready.");
  }
  // Adds to the recorded depth, not to the current one, so repeated calls don't pile up: an offset
  // of 5 gives 105 in a window at 100, and 205 after a move to one at 200.
  if (panel) panel->depth = windowPanel->depth + originalPanelDepth;
  if (widget) widget->SetDepth(windowPanel->depth + originalPanelDepth);
  // Sent last, so that receivers find the new depth already in place.
  ReactiveViewLayer::GenericMessageListener::SendMessage(Owner(), "PanelDepthChanged");
}
