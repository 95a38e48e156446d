/*
 * Builds the panels for a sacred site and for a control point out of one shared `Render`, which
 * asks `IsSite` and `IsScoreShown` where the two differ. `Render` lays out the prefab's parts and
 * sets the texts known at that time. The score, the reward grids and the countdown are filled in
 * afterwards by `ComponentDidUpdate`, which also runs on mounting, through the `Child` fields
 * bound to parts by name. A listener then renews the countdown on each tick.
 */
#include "client/world/sacred-sites/SiteInfoOverlays.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HexRules.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/bookmarks/BookmarkOptionsView.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/OverlayUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/sacred-sites/SacredSiteModal.h"
#include "client/world/sacred-sites/SiteOverlays.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::HexRules;
using WorldShared::SacredSiteState;

// Battle comes first, so a site that is open for battle shows as contested whatever `ssState`
// says.
static const char* StateTextId(const WorldShared::EntityData& site) {
  if (HexRules::IsOpenForBattle(site)) return "ID_SS_CONTESTED";
  return site.ssState == SacredSiteState::Inactive ? "ID_SS_UNCLAIMED" : "ID_SS_CLAIMED";
}

ElementPtr SacredSiteInfoOverlay::Render() {
  const auto& entity = GetEntity();
  const bool hasOwner = IsSite() && entity.aid > 0;
  auto root = GetComponentRoot();
  const auto panel = root->Add(Prefab("Panel", "UI/SharedComponents/Widgets/ui_sacredSiteInfo_01_pre"));
  const auto frame = panel->Add(Bind("ContentFrame"));
  frame->Add(Bind("MainTitle", GOP().SetLabelText(GetName())));
  // The name can be empty until the store has received it; the badge waits for it, while the name
  // label is already active.
  const std::string owner = hasOwner ? AllianceStore::Instance().GetAllianceName(entity.aid) : "";
  frame->Add(Bind("AllianceName", GOP().SetActive(hasOwner).SetLabelText(owner)));
  const auto icon = frame->Add(Bind("AllianceIcon", GOP().SetActive(!owner.empty())));
  if (!owner.empty()) icon->Add(AllianceBadgeView::Element({.aid = entity.aid}));
  frame->Add(BookmarkOptionsView::ShareButton("ShareButton", GetName(), entity.pos.next, IsSite()));

  // A control point without an owner has neither a state nor a score to show, so its whole grid is
  // hidden.
  const auto grid = panel->Add(Bind("Grid", GOP().SetActive(IsSite() || IsScoreShown())));
  grid->Add(Bind("Score", GOP().SetActive(IsScoreShown())))
      ->Add(Bind("Icon", GOP().SetOnClick(this, &SacredSiteInfoOverlay::OnScoreTapped)));
  const auto state = grid->Add(Bind("State", GOP().SetActive(IsSite())));
  state->Add(Bind("Icon", GOP().SetOnClick(&SacredSiteRulesPopup::Open)));
  state->Add(Bind("Title", GOP().SetLabelText(StateTextId(entity))));
  state->Add(Bind("Subtitle"));
  // The grid names must match those of the `Child` fields, or `PopulateSacredSiteRewards` returns
  // early and the grids stay empty.
  for (const auto& [part, items] : {std::pair("Rewards", "RGrid"), {"SeasonBuffs", "SGrid"}, {"SSBuffs", "SSGrid"}}) {
    grid->Add(Bind(part))->Add(Bind(items));
  }
  return root;
}

void SacredSiteInfoOverlay::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &SacredSiteInfoOverlay::OncePerSecond);
  ComponentDidUpdate();
}

void SacredSiteInfoOverlay::ComponentDidUpdate() {
  if (score && IsScoreShown()) {
    OverlayUtils::SetSacredSiteScore(*score, GetScore(), IsSite() ? "ID_SS_DEFENDER" : "ID_CP_DEFENDER");
  }
  PopulateSacredSiteRewards();
  OncePerSecond();
  PinnedView::ComponentDidUpdate();
}

// Fills the grids with the rewards for the owner, once per selected site.
void SacredSiteInfoOverlay::PopulateSacredSiteRewards() {
  // The id is stored only when all three grids exist, so a call that comes too early is repeated
  // at the next update. Later updates for the same site stop here and keep its items.
  if (!rewardsGrid || !seasonGrid || !ssGrid || shownRewardsId_ == GetEntity().eid) return;
  shownRewardsId_ = GetEntity().eid;
  for (const auto* grid : {&rewardsGrid, &seasonGrid, &ssGrid}) UIUtils::ClearGrid(*grid);
  const SSConfig* site = IsSite() ? WorldRulesFacade::Instance().GetSSConfig(GetEntity().configId) : nullptr;
  LocalItemUtils::AddSacredSiteRewardsToGrids(site, *rewardsGrid, *seasonGrid, *ssGrid, CostButton::LabelStyle::Buff,
                                              CostButton::LabelStyle::PlainNumber, 1, 1);
  // Switches off the whole section around a grid that received nothing.
  for (const auto* grid : {&rewardsGrid, &seasonGrid, &ssGrid}) {
    (*grid)->Parent()->SetActive((*grid)->ChildCount() > 0);
  }
}

void SacredSiteInfoOverlay::OncePerSecond() {
  // `expireTS` is in milliseconds and the clock in seconds: 90500 at second 30 gives 90 - 30 = 60.
  // Below one second, also for a time already past, the text is cleared.
  const std::int64_t seconds = GetEntity().expireTS / 1000 - Hux::Time::Now();
  if (timeLeft) timeLeft->SetText(seconds < 1 ? "" : TimeUtils::ShortFormatDuration(seconds));
}

void SacredSiteInfoOverlay::OnScoreTapped() {
  if (!IsSite()) AudioClick::Play();
  SacredSiteModal::Open({.title = IsSite() ? "ID_SS_SCORE_TITLE" : "ID_CP_SCORE_TITLE",
                         .subtitle = GetName(),
                         .text = "ID_CP_SCORE_TEXT",
                         .score = GetScore()});
}

std::string SacredSiteInfoOverlay::GetName() const {
  return WorldViewUtils::GetControlPointName(Continent(), GetEntity());
}

std::int32_t SacredSiteInfoOverlay::GetScore() const { return SacredSiteOverlay::GetScore(Continent(), GetEntity()); }
bool SacredSiteInfoOverlay::IsScoreShown() const { return HexRules::IsOpenForBattle(GetEntity()); }

// The point's level counts for the site's owner or against it: at level 3, a point of alliance 7
// gives 3 if 7 owns the site and -3 if 8 does. A missing or unowned site gives 0; without that
// check, an unowned point would match an unowned site.
std::int32_t ControlPointInfoOverlay::GetScore() const {
  const auto site = Continent().continent().TryGetEntity(GetEntity().configId);
  if (!site || site->aid == 0) return 0;
  return GetEntity().aid == site->aid ? GetEntity().level : -GetEntity().level;
}
