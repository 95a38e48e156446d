/*
 * Builds the labels that float over sacred sites and their control points, and keeps them at the
 * right place on screen. Both overlays take their owner plate from NamePlate and create their
 * position helper when they are mounted; until then their Tick methods return early. Render sets
 * what depends on the entity and the camera mode, while Tick moves the labels in every late
 * update. A sacred site also has a step once per second that writes the timer's text and asks for
 * a new render when the score has changed.
 */
#include "client/world/sacred-sites/SiteOverlays.h"

#include <cstdlib>

#include "client/core/runtime/Time.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/ui/view/Updaters.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldMapConfig.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/sacred-sites/SacredSiteModal.h"
#include "engine/core/Time.h"
#include "toolkit/text/Markup.h"

using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::GenericUpdater;
using ReactiveViewLayer::ViewContext;
using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;
using WorldShared::EntityData;
using WorldShared::SacredSiteState;

namespace {

// An `aid` of 0 hides the whole plate. Only a positive one has a name: with 7 the name is looked
// up, while with -1 the plate is active but its name stays hidden.
ElementPtr NamePlate(const EntityData& site, bool isNameShown, bool isPickShown) {
  const auto gop = &ViewContext::GOP;
  const engine::Color color = WorldViewUtils::GetColorForEntity(site);
  // Strips the colors of the alliance's name, because the label's own color tells friend from foe.
  const std::string name = site.aid > 0 ? toolkit::StripTags(AllianceStore::Instance().GetAllianceName(site.aid)) : "";
  const auto plate = ViewContext::Prefab("NameOverlay", "UI/SharedComponents/Widgets/ui_controlPointNameOverlay_01_pre",
                                         gop().SetActive(site.aid != 0), ViewContext::Flags::PooledUI);
  // The name can still be empty for a positive `aid`, so its label is hidden until there is text
  // to show.
  plate->Add(ViewContext::Bind("Name",
                               gop().SetActive(isNameShown && !name.empty()).SetLabelText(name).SetWidgetColor(color)));
  plate->Add(ViewContext::Bind("Pick", gop().SetActive(isPickShown).SetSpriteTint(color)));
  plate->Add(ViewContext::Bind("AllianceIcon"))->Add(AllianceBadgeView::Element({.badgeId = site.allianceBadge}));
  return plate;
}

// Returns a helper that follows the world's origin, so that offsets passed to it are positions in the world.
UIPositionHelper MakePositionHelper(const engine::Ref<engine::Camera>& worldCamera,
                                    const engine::Ref<engine::Camera>& uiCamera,
                                    const engine::Ref<engine::SceneObject>& overlay) {
  return {worldCamera, uiCamera, [] { return Vector3(0); }, overlay};
}

bool IsInTransition(const EntityData& site) {
  return EntityAttributeUtils::ContainsType(site, EntityAttribute::SACRED_SITE_TRANSITION);
}

}  // namespace

// ---- Sacred site

SacredSiteOverlay::Status SacredSiteOverlay::StatusOf(const EntityData& site) {
  // An owner matters only in the contested state: `aid` 0 gives the open text without a timer, 7
  // gives the contested text with a timer, and -1 gives the contested text without one.
  switch (site.ssState) {
    case SacredSiteState::Inactive: return {"ID_SS_STATE_INACTIVE", true};
    case SacredSiteState::Contested:
      return {site.aid == 0 ? "ID_SS_STATE_OPEN" : "ID_SS_STATE_CONTESTED", site.aid > 0};
    case SacredSiteState::Overtime: return {"ID_SS_STATE_OVERTIME", true};
    case SacredSiteState::Claimed: return {"ID_SS_STATE_CLAIMED", true};
  }
  // Reached only by a state without a case above; it shows no text and no timer.
  return {"", false};
}

std::string SacredSiteOverlay::TimerText(SacredSiteState state, std::int64_t remainingMS, bool blinks,
                                         const std::string& shown) {
  // The division drops the fraction, so 1999 ms is formatted as 1 second. Everything below 1000
  // ms, including negative time, goes on to the rules for each state.
  if (remainingMS >= 1000) return TimeUtils::ShortFormatDuration(remainingMS / 1000);
  if (state == SacredSiteState::Inactive) return "";
  if (state != SacredSiteState::Overtime) return shown;
  return blinks ? "" : "0:00";
}

std::int32_t SacredSiteOverlay::GetScore(const WorldShared::ContinentContext& context, EntityData& site) {
  double score = 0;
  EntityAttributeUtils::GetModifiedValue(context, site, EntityAttribute::SACRED_SITE_CP_BUFF, score);
  // The cast cuts toward zero: 2.9 becomes 2, and -0.5 becomes 0, which shows neither a buff nor a
  // debuff.
  return static_cast<std::int32_t>(score);
}

ElementPtr SacredSiteOverlay::Render() {
  EntityData& site = *props->entity;
  const Status status = StatusOf(site);
  // Kept for OncePerSecond, which compares it with the current score to find out whether this
  // render is outdated.
  shownScore = GetScore(**continentContext, site);
  auto root = GetComponentRoot();
  const auto group = root->Add(Group("VisibilityRoot"));
  group->Add(NamePlate(site, /*isNameShown=*/true, props->cameraMode == WorldCameraMode::Local));
  // Hidden during a transition. ComponentWillUpdate activates it again when the transition ends.
  const auto plate = group->Add(Prefab("TimerOverlay", "UI/SharedComponents/Widgets/ui_sacredSiteOverlay_01_pre",
                                       GOP().SetActive(!IsInTransition(site)).SetOnClick(&SacredSiteRulesPopup::Open)));
  // The timer's text isn't set anywhere in Render. OncePerSecond writes it, also after each
  // update, because it depends on the clock and on the text shown before.
  plate->Add(Bind("StateLabel", GOP().SetLabelText(status.text)));
  const engine::Color timerColor = site.aid == -1 ? engine::Color(0.5f, 0.5f, 0.5f, 1) : engine::Color(1);
  plate->Add(Bind("TimerLabel", GOP().SetActive(status.hasTimer).SetWidgetColor(timerColor)));
  // Exactly one of the two frames is active, depending on whether there is a timer to make room
  // for.
  plate->Add(Bind("LargeFrame", GOP().SetActive(status.hasTimer)));
  plate->Add(Bind("SmallFrame", GOP().SetActive(!status.hasTimer)));
  // The number has no sign, because the choice between Buff and Debuff shows it. A score of -3
  // activates Debuff with the number for 3, and a score of 0 activates neither.
  const std::string& number = WorldViewUtils::GetNumberString(std::abs(shownScore));
  plate->Add(Bind("Buff", GOP().SetActive(shownScore > 0)))->Add(Bind("BuffLabel", GOP().SetLabelText(number)));
  plate->Add(Bind("Debuff", GOP().SetActive(shownScore < 0)))->Add(Bind("DebuffLabel", GOP().SetLabelText(number)));
  return root;
}

void SacredSiteOverlay::ComponentDidMount() {
  // Must come before ComponentDidUpdate below, whose call of Tick does nothing without the helper.
  uiHelper = MakePositionHelper(*worldCamera, *uiCamera, refGameObject);
  Listen(NoxTimeManager::Instance().OnHuxTick, &SacredSiteOverlay::OncePerSecond);
  refGameObject->GetOrAdd<GenericUpdater>().onLateUpdate = {this, &SacredSiteOverlay::Tick};
  // Fills in the timer and places the labels at once, instead of waiting for the first second and
  // the first late update.
  ComponentDidUpdate();
}

// Shows the timer again, with an effect, once the site's transition is over.
void SacredSiteOverlay::ComponentWillUpdate(const Properties& newProps) {
  // `props` still holds the old entity here, so the code below runs only for the update in which
  // the transition attribute goes away.
  if (!IsInTransition(*props->entity) || IsInTransition(*newProps.entity) || !timerOverlayGO) return;
  // Activated first, so that the effect doesn't start on an inactive object.
  timerOverlayGO->SetActive(true);
  VFXUI_SparkleBlast::Play(*timerOverlayGO, "UI/SharedComponents/VFXUI_SparkleBlast2");
}

void SacredSiteOverlay::ComponentDidUpdate() {
  OncePerSecond();
  Tick();
}

void SacredSiteOverlay::OncePerSecond() {
  // The score is computed with the continent's context, so it can change without new properties.
  // The render that follows stores the new score, which ends the difference.
  if (GetScore(**continentContext, *props->entity) != shownScore) MarkDirty();
  if (!timerLabel) return;
  // True in odd seconds of the real clock, so calls one second apart alternate.
  const bool blinks = static_cast<std::int64_t>(engine::time::Real()) % 2 != 0;
  const EntityData& site = *props->entity;
  // Counts whole seconds until the site opens, like the panel beside it.
  const std::int64_t remainingMS = site.ssState == SacredSiteState::Inactive
                                       ? (site.expireTS / 1000 - Hux::Time::Now()) * 1000
                                       : site.expireTS - Hux::Time::NowMS();
  // With `expireTS` 90500 at 60.4 seconds, an inactive site has (90 - 60) * 1000 = 30000 ms left,
  // and another state 90500 - 60400 = 30100 ms. The current text is passed in so that TimerText
  // can keep it.
  timerLabel->SetText(TimerText(site.ssState, remainingMS, blinks, timerLabel->Text()));
}

void SacredSiteOverlay::Tick() {
  const WorldMapConfig* config = WorldMapConfig::Instance();
  if (!config || !uiHelper || !nameOverlayGO || !timerOverlayGO) return;
  const Vector3 position = HexGrid::HexToWorld(props->entity->pos.next);
  const float height = config->GetBaseOverlayOffset(**continentContext, *props->entity);
  // The name's height in the world depends on the entity, while the timer's is one value for all
  // sites. So the distance between the two labels can differ from site to site.
  uiHelper->SetPosition(*nameOverlayGO, position + Vector3(0, height, 0),
                        Vector2(0, config->StratMapSacredSiteOverlayNameOffset));
  uiHelper->SetPosition(*timerOverlayGO, position + Vector3(0, config->SacredSiteTimerOverlayOffset, 0),
                        Vector2(0, config->StratMapSacredSiteOverlayTimerOffset));
}

// ---- Control points

ElementPtr ControlPointOverlay::Render() {
  const bool isNear = props->cameraMode == WorldCameraMode::Local;
  auto root = GetComponentRoot();
  // Away from the local camera mode both flags are false, which leaves the alliance's badge as the
  // visible part of the plate.
  root->Add(Group("VisibilityRoot"))->Add(NamePlate(*props->data, isNear, isNear));
  return root;
}

void ControlPointOverlay::ComponentDidMount() {
  uiHelper = MakePositionHelper(*worldCamera, *uiCamera, refGameObject);
  refGameObject->GetOrAdd<GenericUpdater>().onLateUpdate = {this, &ControlPointOverlay::Tick};
  Tick();
}

void ControlPointOverlay::Tick() {
  const WorldMapConfig* config = WorldMapConfig::Instance();
  // In overview mode the plate isn't moved and keeps its last position. The first Tick in another
  // mode corrects it.
  if (!config || !uiHelper || !nameGO || props->cameraMode == WorldCameraMode::Overview) return;
  const bool isNear = props->cameraMode == WorldCameraMode::Local;
  // Near the site the plate is raised in the world; farther away that height is 0 and the
  // configured offset in the last argument takes over.
  const float height = isNear ? config->GetBaseOverlayOffset(**continentContext, *props->data) : 0;
  uiHelper->SetPosition(*nameGO, HexGrid::HexToWorld(props->data->pos.next) + Vector3(0, height, 0),
                        Vector2(0, isNear ? 0 : config->StratMapControlPointOverlayOffset));
}
