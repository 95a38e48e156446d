/*
 * Centers a scrolled list on the objects below it that have a ControllerInputHandler, and by
 * default recenters when enabled.
 */
#include "client/ui/window/focus/UICenterOnInputHandler.h"

#include "client/core/runtime/Util.h"
#include "client/ui/window/focus/ControllerInputHandler.h"

namespace Hux {

REGISTER_CLASS(UICenterOnInputHandler, toolkit::CenterOnChild);

void UICenterOnInputHandler::OnEnable() {
  FollowScrollView();
  if (recenterOnEnable) Recenter();
}

std::vector<engine::SceneObject*> UICenterOnInputHandler::GetCenterOnItems() const {
  std::vector<engine::SceneObject*> items;
  for (const auto* handler : Util::FindAllComponents<ControllerInputHandler>(&Owner())) {
    // A handler on the list's own object is the container, not an entry.
    if (handler->sceneObject() != &Owner()) items.push_back(handler->sceneObject());
  }
  return items;
}

}  // namespace Hux
