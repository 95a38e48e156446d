/*
 * Wraps the shared off-screen marker for one hex: Render turns the hex into a world position, and
 * a click dispatches an action with the same hex to center the camera on it.
 */
#include "client/modes-extra/ave/map/AvEOffscreenTargets.h"

#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"

ReactiveViewLayer::ElementPtr AvEOffscreenTarget::Render() {
  auto root = GetComponentRoot();
  // The two ids differ only in the capital S.
  const char* id = style_ == OffScreenTarget::Style::AvEPlayer ? "OffScreenTarget" : "OffscreenTarget";
  root->Add(OffScreenTarget::CreateElement(id, {.worldPos = AvEUtils::HexToWorld(props->pos),
                                                .style = style_,
                                                .onClick = {this, &AvEOffscreenTarget::OnClicked}}));
  return root;
}

void AvEOffscreenTarget::OnClicked() { ReactiveViewLayer::Dispatcher::Dispatch(CenterOnAvEHex{props->pos}); }
