/*
 * Shows one sacred site of the map and keeps its look in line with the entity's data. Render
 * places the model, the camp and a running combat; when the model exists, OnModel takes its
 * controller and jumps to the look that fits the data. From then on, ComponentWillUpdate compares
 * old and new data and tells the controller only about changes, while UpdateFromProps refreshes
 * identity and colors after each update.
 */
#include "client/world/sacred-sites/SacredSiteEntityView.h"

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/BaseColorComponent.h"
#include "client/world/map/objects/CombatAnimationView.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::EntityFaction;
using WorldShared::SacredSiteState;
using VisualState = SacredSiteControllerBase::VisualState;

ElementPtr SacredSiteEntityView::Render() {
  auto root = GetComponentRoot();
  const engine::Vector3 position = HexGrid::HexToWorld(props->entity->pos.next);
  // The names given to the model and the camp are the keys by which siteModel and centerCamp find
  // them, so both sides must change together.
  root->Add(Prefab("SacredSiteModel", "pce_sacredSite_med_02_pre", GOP().SetGlobalPosition(position)));
  if (const std::string camp = GetCenterCampPrefab(); !camp.empty()) {
    root->Add(Prefab("CenterCamp", camp, GOP().SetGlobalPosition(position)));
  }
  if (const auto opponent = WorldViewUtils::GetOpponentForDisplay(**continentContext, *props->entity)) {
    root->Add(CombatAnimationView::Element(opponent));
  }
  return root;
}

// The first participant alone decides which camp is shown. Any faction other than Tehlani gets the
// Kovant camp.
std::string SacredSiteEntityView::GetCenterCampPrefab() const {
  const auto& group = props->entity->groupData;
  if (!group || group->participants.empty()) return {};
  const auto firstArmy = (*continentContext)->continent().TryGetEntity(group->participants.front().eid);
  if (!firstArmy) return {};  // the army's data has not arrived yet
  return firstArmy->faction == EntityFaction::Tehlani ? "pce_tl_centerCamp_01_pre" : "pce_kovant_centerCamp_01_pre";
}

// Returns the look of a site that comes into view. A site that nobody has held yet is a living tree.
static VisualState InitialState(const EntityData& site) {
  // Neutral sites count as calm whatever their state, so a contested neutral site still shows the
  // working tree, while a contested Kovant site starts in Kovant_JumpFight.
  const bool isCalm = site.ssState == SacredSiteState::Claimed || site.faction == EntityFaction::Neutral;
  if (site.faction == EntityFaction::Kovant) {
    return isCalm ? VisualState::Kovant_JumpHarvest : VisualState::Kovant_JumpFight;
  }
  return isCalm ? VisualState::Tehlani_JumpHarvest : VisualState::Tehlani_JumpFight;
}

void SacredSiteEntityView::OnModel(engine::SceneObject* model) {
  // Set to null when there is no model, which makes ComponentWillUpdate skip the site until a new
  // model arrives.
  ssVisualController = model ? model->Get<SacredSiteControllerGame>() : nullptr;
  if (!model) return;
  if (!ssVisualController) return engine::log::Error("The model of sacred sites has no SacredSiteControllerGame");
  // While the tutorial wants this look, the entity's own state and faction are not consulted.
  ssVisualController->SetState(NUEUtils::WantsSSWorshipState()
                                   ? BySide(VisualState::Tehlani_JumpHarvest, VisualState::Kovant_JumpHarvest)
                                   : InitialState(*props->entity));
}

// Runs while props still holds the old data, which is what makes the comparison possible.
void SacredSiteEntityView::ComponentWillUpdate(const SiteViewProperties& newProps) {
  const EntityData &before = *props->entity, &now = *newProps.entity;
  if (!ssVisualController) return;
  const bool hasNewState = now.ssState != before.ssState, isTehlani = now.faction == EntityFaction::Tehlani;
  if (now.ssState == SacredSiteState::Inactive) {
    // An inactive site is shown anew if either its state or its faction changes. A neutral one has
    // no inactive look and keeps the one it has.
    if ((!hasNewState && now.faction == before.faction) || now.faction == EntityFaction::Neutral) return;
    ssVisualController->SetState(isTehlani ? VisualState::Tehlani_Inactive : VisualState::Kovant_Inactive);
  } else if (hasNewState && now.ssState == SacredSiteState::Claimed) {
    // Sets only the preference, so that the controller plays the change. If the Tehlani claim a
    // contested Kovant site, Tehlani_Harvest ends Kovant_Fight, and the shaft falls.
    ssVisualController->SetPreferredState(isTehlani ? VisualState::Tehlani_Harvest : VisualState::Kovant_Harvest);
  } else if (hasNewState && now.ssState == SacredSiteState::Contested) {
    // A fight, by contrast, is shown by a jump, without the transition before it.
    ssVisualController->SetState(isTehlani ? VisualState::Tehlani_JumpFight : VisualState::Kovant_JumpFight);
  }
}

// Colors banners and tents by alliance.
void SacredSiteEntityView::UpdateFromProps() {
  for (engine::SceneObject* model : {siteModel.Get(), centerCamp.Get()}) {
    if (!model) continue;
    WorldObjectComponent::SetUp(*model, WorldObjectType::Entity, props->entity->eid);
    std::vector<BaseColorComponent*> colored;
    // Includes inactive parts, so that those hidden at the moment have the right color when they
    // are shown.
    model->GetAllInChildren(colored, engine::Inactive::Included);
    for (BaseColorComponent* part : colored) part->SetState(props->entity->aid);
  }
}
