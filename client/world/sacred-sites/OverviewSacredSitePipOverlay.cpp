/*
 * Draws the entry of one site on the continent overview. Render derives the number or badge, the
 * status icon and the text or countdown from the entity, and binds the reward parts while they are
 * still empty. ComponentDidMount then fills the grids from the site's configuration and shows
 * placeholders where no reward was added.
 */
#include "client/world/sacred-sites/OverviewSacredSitePipOverlay.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/TimerOverlay.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using WorldShared::SacredSiteState;

OverviewSacredSitePipOverlay::Status OverviewSacredSitePipOverlay::StatusOf(const WorldShared::EntityData& site) {
  switch (site.ssState) {
    // With an expiry time the text is null, which puts the countdown beside the lock.
    case SacredSiteState::Inactive: return {"ic_lock", site.expireTS < 1 ? "ID_CLOSED" : nullptr};
    case SacredSiteState::Contested: return site.aid == 0 ? Status{nullptr, "ID_OPEN"} : Status{"ic_timer", nullptr};
    case SacredSiteState::Overtime: return {nullptr, "ID_SS_STATE_OVERTIME"};
    case SacredSiteState::Claimed: return {nullptr, "ID_CLAIMED"};
  }
  return {nullptr, ""};
}

ElementPtr OverviewSacredSitePipOverlay::Render() {
  const auto& site = *props->entityData;
  const Status status = StatusOf(site);
  const bool isOpen = site.ssState == SacredSiteState::Contested;
  const SSConfig* config = WorldRulesFacade::Instance().GetSSConfig(site.configId);
  auto root = GetComponentRoot();
  const auto widget =
      root->Add(Prefab("SSWidget", "UI/SharedComponents/Widgets/ui_ss_overview_widget_pre", {}, Flags::PooledUI));
  // The index starts at zero, so site 0 is labelled 1. Number and badge exclude each other through
  // aid.
  widget->Add(Bind("SiteNumber", GOP().SetActive(site.aid == 0).SetLabelText(std::to_string(site.ssIndex + 1))));
  const auto badge = widget->Add(Bind("AllianceBadge", GOP().SetActive(site.aid != 0)));
  if (site.aid != 0) badge->Add(AllianceBadgeView::Element({.badgeId = site.allianceBadge}));
  // Without an icon the part is hidden and gets an empty name instead of a null pointer.
  widget->Add(Bind("StatusIcon", GOP()
                                     .SetActive(status.icon)
                                     .SetSpriteName(status.icon ? status.icon : "")
                                     .SetSpriteTint(isOpen ? engine::Color(0, 1, 0, 1) : engine::Color(1))));
  const std::string text = status.text ? Localizer::ToUpper(Localizer::GetString(status.text)) : "";
  // Milliseconds become whole seconds, cut towards zero: 90,500 ms left gives 90.
  const auto secondsLeft = static_cast<int>((site.expireTS - Hux::Time::NowMS()) / 1000);
  widget->Add(Bind("TimerContainer"))
      ->Add(TimerOverlay::Element(
          "Timer", {.textOverride = text, .secondsRemaining = secondsLeft, .style = TimerOverlay::Style::SSWidget}));
  for (const char* grid : {"RewardsGrid", "SeasonGrid"}) widget->Add(Bind(grid, GOP().SetActive(config)));
  // Stays hidden but must be bound, since ComponentDidMount returns early without it.
  widget->Add(Bind("SSGrid", GOP().SetActive(false)));
  for (const char* part : {"RewardsGridPlaceholder", "SeasonGridPlaceholder", "ShelvesPlaceholder"}) {
    widget->Add(Bind(part));
  }
  // Three unlocked shelves give "+3" followed by the localized word.
  const std::string shelves =
      config ? fmt::format("+{} {}", config->shelvesUnlocked, Localizer::GetString("ID_SS_SHELVES")) : "";
  widget->Add(Bind("ShelvesLabel", GOP().SetActive(config).SetLabelText(shelves)));
  return root;
}

void OverviewSacredSitePipOverlay::ComponentDidMount() {
  if (!rewardsGrid || !seasonGrid || !ssGrid) return;
  const SSConfig* config = WorldRulesFacade::Instance().GetSSConfig(props->entityData->configId);
  LocalItemUtils::AddSacredSiteRewardsToGrids(config, *rewardsGrid, *seasonGrid, *ssGrid,
                                              CostButton::LabelStyle::SS_Overview_Buff,
                                              CostButton::LabelStyle::SS_Overview_Reward, 0.82f, 0.45f);
  // Must come after the call above, because the child count tells whether that call added a
  // reward.
  rewardsGridPlaceholder->SetActive(rewardsGrid->ChildCount() == 0);
  seasonGridPlaceholder->SetActive(seasonGrid->ChildCount() == 0);
  shelvesPlaceholder->SetActive(!config);
}
