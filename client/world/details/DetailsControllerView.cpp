/*
 * Keeps the details window in step with one target on the map. Changes in the continent's caches
 * lead to UpdateStateIfNeeded, which sets the state only if something relevant differs; that
 * renders the body for the current mode, and the header's title follows after the update. A camp
 * is held in objectData and everything else in entity, so at most one of them is expected to be
 * set, and the other code tells the two apart by that.
 */
#include "client/world/details/DetailsControllerView.h"

#include <algorithm>

#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils, WorldShared::MovementUtils, WorldShared::RallyUtils;

void DetailsControllerView::ComponentDidMount() {
  ClientContinentCacheCollection& caches = (*continentContext)->caches();
  Listen(caches.entityLookup.onChanged, &DetailsControllerView::UpdateStateIfNeeded);
  Listen(caches.objectLookup.onChanged, &DetailsControllerView::UpdateStateIfNeeded);
  Listen(AllianceStore::Instance().onChanged, &DetailsControllerView::MarkDirty);  // alliance names may arrive later
  UpdateStateIfNeeded();
  // If the caches lack the target, the state doesn't change and no update follows from it, so the
  // title is set here as well.
  UpdateTitle();
}

void DetailsControllerView::UpdateStateIfNeeded() {
  const WorldShared::ContinentFacade& continent = (*continentContext)->continent();
  if (props->mode == Mode::NPC) {
    const auto object = continent.TryGetObjectData(props->id);
    // Compares pointers, not contents: a change is noticed when the cache holds another object for
    // the id.
    if (object != state->objectData) SetState({.objectData = object});
  } else if (HaveEntitiesAtOrEnrouteChanged()) {
    // The entity may be the same as before, with only its neighbours changed. Setting it anyway is
    // what makes the view render again.
    SetState({.entity = continent.TryGetEntity(props->id)});
  }
}

// Whether the target has changed or, unless it is marching, the entities on its hex or on their way there.
bool DetailsControllerView::HaveEntitiesAtOrEnrouteChanged() {
  const WorldShared::ContinentFacade& continent = (*continentContext)->continent();
  const Entity entity = continent.TryGetEntity(props->id);
  const bool hasTargetChanged = entity != state->entity;
  if (!entity) return hasTargetChanged;
  if (!hasTargetChanged && MovementUtils::IsMoving(*entity)) return false;
  const auto atOrEnroute = continent.GetEntitiesAtOrEnrouteTo(entity->pos.next);
  // Compares the pointers one by one, so an entity that was replaced, added or removed counts as a
  // change, and so does another order.
  if (!hasTargetChanged && std::ranges::equal(atOrEnroute, entitiesAtOrEnroute)) return false;
  // Remembered for the next comparison; without this, each later change in the caches would count
  // as a change here.
  entitiesAtOrEnroute.assign(atOrEnroute.begin(), atOrEnroute.end());
  return true;
}

// Without a target, or in a mode that has no case here such as AllianceHome, the window's body
// stays empty.
ElementPtr DetailsControllerView::Render() {
  const Entity& entity = state->entity;
  ElementPtr body;
  if (state->objectData) {
    body = RenderNPCDetails(*state->objectData);
  } else if (entity) {
    switch (props->mode) {
      case Mode::Base: body = RenderBaseDetails(); break;
      case Mode::Army: body = RenderArmyDetails(); break;
      case Mode::SacredSite:
      case Mode::ControlPoint: body = RenderGroupList(entity->pos.next); break;
      case Mode::GroupMembers: body = RenderGroupMemberList(); break;
      case Mode::GroupBattles: body = RenderGroupBattleList(); break;
      case Mode::Battle: body = RenderBattleView(entity, "ID_DEFENDING"); break;
      default: break;
    }
  }
  ElementPtr root = GetComponentRoot();
  if (body) root->Add(body);
  return root;
}

// ---- The header

// Does nothing if another window is on top by now, which has its own title.
void DetailsControllerView::UpdateTitle() {
  // Without a window in the context, the title is set regardless.
  if (*window && !(*window)->Info()->IsActive()) return;
  ReactiveViewLayer::Dispatcher::Dispatch(SetWindowHeaderMode{WindowHeaderMode::Title, GetMenuTitle()});
}

std::string DetailsControllerView::GetMenuTitle() const {
  if (const auto& camp = state->objectData) {
    // Whoever owns the camp's hex is taken to be fighting its defender, as in RenderNPCDetails.
    const bool isHeld = (*continentContext)->continent().GetOwnerAt(camp->pos) != nullptr;
    return isHeld ? "ID_WM_DETAILS_TITLE_BATTLE_DETAILS" : "ID_WM_DETAILS_TITLE_HERO_DETAILS";
  }
  if (!state->entity) return "";
  EntityData& entity = *state->entity;
  // Two groups on one hex mean a battle. For a player's base, the title then ends in
  // BASE_BATTLE_DETAILS instead of BASE_DETAILS.
  const bool isBattle = RallyUtils::GetGroupsAt(**continentContext, entity.pos.next).size() >= 2;
  const auto titleOf = [isBattle](std::string_view kind) {
    return fmt::format("ID_WM_DETAILS_TITLE_{}_{}DETAILS", kind, isBattle ? "BATTLE_" : "");
  };
  switch (props->mode) {
    case Mode::Base:
      if (CombatUtils::IsPlayer(entity)) return titleOf("BASE");
      return "ID_WM_DETAILS_TITLE_BASE_DETAILS_NPC_" + engine::ToUpper(engine::EnumName(entity.faction));
    case Mode::Army: return GetArmyMenuTitle(entity);
    case Mode::SacredSite: return titleOf("SACREDSITE");
    case Mode::ControlPoint: return titleOf("CONTROLPOINT");
    case Mode::GroupMembers: return "ID_WM_DETAILS_TITLE_RALLY_MEMBERS";
    case Mode::GroupBattles: return "ID_WM_DETAILS_TITLE_RALLY_BATTLES";
    default: return "ID_WM_DETAILS_TITLE_BATTLE_DETAILS";
  }
}

std::string DetailsControllerView::GetArmyMenuTitle(EntityData& army) const {
  const bool isFighting = (*continentContext)->IsInCombat(army);
  // Comes before the other checks, so a rally that is still gathering keeps this title even if it
  // is in combat.
  if (RallyUtils::IsGathering(army)) return "ID_WM_DETAILS_TITLE_RALLY_PENDING_DETAILS";
  if (!RallyUtils::HasGroup(army)) {
    return isFighting ? "ID_WM_DETAILS_TITLE_BATTLE_DETAILS" : "ID_WM_DETAILS_TITLE_HERO_DETAILS";
  }
  return isFighting ? "ID_WM_DETAILS_TITLE_RALLY_BATTLE_DETAILS" : "ID_WM_DETAILS_TITLE_RALLY_DETAILS";
}
