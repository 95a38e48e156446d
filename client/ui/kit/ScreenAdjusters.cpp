/*
 * Each update compares the display's current size with what a component last applied or was set up
 * for, so a resize needs no event. The margins and ratios come from ScreenRatioManager, or from
 * the widget root for scaling.
 */
#include "client/ui/kit/ScreenAdjusters.h"

#include <algorithm>
#include <utility>

#include "client/ui/kit/ScreenRatioManager.h"
#include "engine/scene/InitialState.h"
#include "toolkit/core/Widget.h"

REGISTER_CLASS(UIWidgetSafeZoneAdjuster, engine::Component);
REGISTER_CLASS(OverrideAspectRatio, engine::Component);
REGISTER_CLASS(UIScaleToFitWidth, engine::Component);
REGISTER_CLASS(RogueUiRootInitializer, engine::Component);

void UIWidgetSafeZoneAdjuster::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(margin_);  // restored together with the widget's anchors
}

void UIWidgetSafeZoneAdjuster::OnUpdate() {
  auto* widget = Owner().Get<toolkit::Widget>();
  const float margin = ScreenRatioManager::Instance().LeftMarginPixels();
  if (!widget || margin == margin_) return;
  // The anchors already contain the old margin, so only the difference is added: going from 60 to
  // 62 moves them by 2.
  const float addedMargin = margin - std::exchange(margin_, margin);
  widget->leftAnchor.absolute += sideToAdjust == SideToAdjust::Right ? -addedMargin : addedMargin;
  widget->rightAnchor.absolute += sideToAdjust == SideToAdjust::Left ? addedMargin : -addedMargin;
  widget->UpdateAnchors();
}

void OverrideAspectRatio::OnUpdate() {
  // A 4:3 display with a 16:9 target gives 0.75, which leaves bars of 0.125 above and below.
  const float fraction = std::min(1.f, ScreenRatioManager::Instance().ScreenRatio() / (width / height));
  // The exchange yields the old state and stores the new one. After the bars vanish, one more
  // write therefore restores the full viewport.
  if (!std::exchange(hasBars_, fraction < 1) && !hasBars_) return;
  if (auto* camera = Owner().Get<engine::Camera>()) camera->viewport = {0, (1 - fraction) / 2, 1, fraction};
}

void RogueUiRootInitializer::OnCreate() {
  if (auto* root = Owner().Get<toolkit::Root>()) ScreenRatioManager::Initialize(*root);
}

void UIScaleToFitWidth::OnUpdate() {
  const toolkit::Root* root = toolkit::Root::Of(Owner());
  if (root && OrigWidth > 0) {
    Owner().SetLocalScale(engine::Vector3(static_cast<float>(root->ActiveWidth()) / OrigWidth));
  }
}
