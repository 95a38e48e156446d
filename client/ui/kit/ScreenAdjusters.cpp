#include "client/ui/kit/ScreenAdjusters.h"

#include "client/ui/kit/ScreenRatioManager.h"
#include "toolkit/core/Widget.h"

REGISTER_CLASS(UIWidgetSafeZoneAdjuster, engine::Component);
REGISTER_CLASS(OverrideAspectRatio, engine::Component);
REGISTER_CLASS(UIScaleToFitWidth, engine::Component);

void UIWidgetSafeZoneAdjuster::OnStart() {
  auto* widget = Owner().Get<toolkit::Widget>();
  const float margin = ScreenRatioManager::Instance().LeftMarginPixels();
  if (!widget || margin == 0) return;
  const engine::Vector4 sides = widget->Sides() + Owner().LocalPosition().x;
  const float leftWay = sideToAdjust == SideToAdjust::Right ? -margin : margin;
  const float rightWay = sideToAdjust == SideToAdjust::Left ? margin : -margin;
  if (widget->leftAnchor.target) widget->SetHorizontal(widget->leftAnchor, sides.x + leftWay);
  if (widget->rightAnchor.target) widget->SetHorizontal(widget->rightAnchor, sides.z + rightWay);
  widget->UpdateAnchors();
}

void OverrideAspectRatio::OnStart() {
  auto* camera = Owner().Get<engine::Camera>();
  const float share = ScreenRatioManager::Instance().ScreenRatio() / (width / height);
  if (camera && share < 1) camera->viewport = {0, (1 - share) / 2, 1, share};
}

void UIScaleToFitWidth::OnStart() {
  const toolkit::Root* root = toolkit::Root::Of(Owner());
  if (root && OrigWidth > 0)
    Owner().SetLocalScale(engine::Vector3(static_cast<float>(root->ActiveWidth()) / OrigWidth));
}
