/*
 * Projects a world position through the game camera and places the object at the matching point of
 * the UI camera. One component goes through viewport coordinates and tracks visibility, the other
 * goes through pixels and only positions.
 */
#include "client/ui/kit/UIFollowTarget.h"

#include <cmath>

REGISTER_CLASS(UIFollowTarget, engine::Component);
REGISTER_CLASS(UIFollowWorldTarget, engine::Component);

void UIFollowTarget::OnStart() {
  if (!target) return SetEnabled(false);
  if (!gameCamera) gameCamera = GameCameraOverride;
  if (!uiCamera) uiCamera = UICameraOverride;
  // Makes the children match `mIsVisible`, since UpdatePosition only touches them when visibility
  // changes.
  if (autoDisableWhenInvisible) SetVisible(false);
  UpdatePosition();
}

void UIFollowTarget::SetVisible(bool visible) {
  mIsVisible = visible;
  for (const auto& child : Owner().Children()) child->SetActive(visible);
}

void UIFollowTarget::UpdatePosition() {
  if (!target || !gameCamera || !uiCamera) return;
  const engine::Vector3 viewportPoint =
      gameCamera->WorldToViewport(target->ToWorld(targetLocalOffset) + targetWorldOffset);
  const bool isOnScreen = viewportPoint.x > 0 && viewportPoint.x < 1 && viewportPoint.y > 0 && viewportPoint.y < 1;
  // A point behind a perspective camera can still project into the range from 0 to 1, so its depth
  // must be checked too.
  const bool isVisible = (viewportPoint.z > 0 || gameCamera->isOrthographic) && (!disableIfInvisible || isOnScreen);
  if (autoDisableWhenInvisible && isVisible != mIsVisible) SetVisible(isVisible);
  Owner().SetPosition(uiCamera->ViewportToWorld(viewportPoint));
  // Rounding needs the local position that results from the world position set above.
  const engine::Vector3& local = Owner().LocalPosition();
  Owner().SetLocalPosition({std::floor(local.x), std::floor(local.y), posZ});
  OnPositionUpdated(isVisible);
}

void UIFollowWorldTarget::UpdatePosition() {
  if (!mainCamera || !uiCamera) return;
  if (target) targetPosition = target->Position();
  const engine::Vector3 screenPoint = mainCamera->WorldToScreen(targetPosition + worldOffset) + localOffset;
  Owner().SetPosition(uiCamera->ScreenToWorld({screenPoint.x, screenPoint.y, 0}));
}
