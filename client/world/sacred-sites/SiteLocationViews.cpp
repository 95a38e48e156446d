/*
 * Renders two small views about sacred sites: a picture that marks a site or one of its control
 * points, and a dialog with a countdown to the next opening. The dialog gets its data through
 * `Open`; once it is mounted, `Tick` sets the time at once and again on each tick of the time
 * manager.
 */
#include "client/world/sacred-sites/SiteLocationViews.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr SacredSiteNodeLocaitonView::Render() {
  constexpr const char* kPrefab = "UI/SharedComponents/HUD/SacredSiteNodeLocationWidget";
  constexpr const char* kLargePrefab = "UI/SharedComponents/HUD/SacredSiteNodeLocationWidgetLarge";
  auto root = GetComponentRoot();
  const auto widget =
      root->Add(Prefab("LocationWidget", props->isLarge ? kLargePrefab : kPrefab, GOP().SetActive(props->isRendering)));
  widget->Add(Bind("ActiveCenter", GOP().SetActive(props->cpIndex == -1)));
  // At most one mark is active: index 2 lights only ActiveCP2, and -1 matches none of them,
  // leaving the centre.
  for (int i = 0; i < kMaxControlPoints; ++i) {
    widget->Add(Bind("ActiveCP" + std::to_string(i), GOP().SetActive(i == props->cpIndex)));
  }
  return root;
}

void GotoSacredSiteView::Open(const std::string& item, std::int64_t opensInTs) {
  ReactModal::Open<GotoSacredSiteView>(
      "ID_RALLY_TARGET_SACRED_SITE", "", "UI/SharedComponents/GotoSacredSiteView",
      {.description = "ID_UI_SACRED_SITE_TAGS_GOTO_" + engine::ToUpper(item), .opensInTs = opensInTs});
}

ElementPtr GotoSacredSiteView::Render() {
  auto root = GetComponentRoot();
  root->Add(Bind("Flag", GOP().SetSpriteName(StyleGuide::GetFactionRallySprite())));
  root->Add(Bind("DescriptionLabel", GOP().SetLabelText(props->description)));
  // An unknown opening time of 0 hides the label, whose countdown would otherwise stand at zero.
  root->Add(Bind("TimingLabel", GOP().SetActive(props->opensInTs > 0)));
  return root;
}

void GotoSacredSiteView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &GotoSacredSiteView::Tick);
  Tick();
}

void GotoSacredSiteView::Tick() {
  // Part seconds are dropped, so 90500 ms left give 90, and a time in the past gives 0 instead of
  // a negative duration.
  const std::int64_t seconds = std::max<std::int64_t>((props->opensInTs - Hux::Time::NowMS()) / 1000, 0);
  if (timer)
    timer->SetText(Localizer::Substitute("ID_UI_SACRED_SITE_STARTS_IN", "time", TimeUtils::GameFormatSeconds(seconds)));
}
