// Actions of the radial menu for rallies.

#include "client/army/march/MarchMenu.h"
#include "client/army/rallies/PendingRallyListControllerView.h"
#include "client/army/rallies/RallyActions.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/RallyUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/map/MenuAction.h"

namespace {

using ArmySelect::TargetType;
using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityData;
using WorldShared::ObjectType;
using WorldShared::RallyUtils;

// With no owner and a harvestable object on the tile, this starts a harvest rally whose target id
// is the object's config id; in any other case it is an attack rally with the fixed id "Attack".
// The checks run in order (alliance, other rally, ongoing battle) and the first that applies ends
// the call, so at most one question is asked.
void StartRally(const MenuTap& tap) {
  const auto owner = tap.Owner();
  const auto object = tap.Object();
  const bool isHarvest = !owner && object && object->type == ObjectType::Harvestable;
  const TargetType type = isHarvest ? TargetType::StartHarvestRally : TargetType::StartAttackRally;
  const std::string targetId = isHarvest ? object->configId : "Attack";
  const std::int64_t aid = AllianceUtils::LocalAID();
  // An alliance id of 0 means the player has none. This has to come before the rally lookups,
  // which search by that id.
  if (aid == 0) return FloatingTextManager::SpawnTextUI("ID_ALLIANCE_RALLY_START_PROMPT_FAILED_NOALLIANCE");

  if (RallyUtils::GetPendingRallyWithTargetPos(*tap.context, tap.pos, aid) ||
      RallyUtils::GetEnrouteToRally(*tap.context, tap.pos, aid)) {
    // The callback copies the position, type and id instead of keeping `tap`, because the answer
    // may come after this function has returned. Wanting an own rally leads straight to the march,
    // without the battle question below.
    return GenericModal::Open({.msg = "ID_ALLIANCE_RALLY_OTHER_PENDING_QUERY",
                               .leftButtonText = "ID_ALLIANCE_RALLY_OTHER_PENDING_QUERY_YES",
                               .rightButtonText = "ID_ALLIANCE_RALLY_OTHER_PENDING_QUERY_NO"},
                              [pos = tap.pos, type, targetId](bool wantsOwn) {
                                if (wantsOwn) {
                                  MarchMenu::BuildMarch(pos, type, targetId);
                                } else {
                                  PendingRallyListControllerView::Open();
                                }
                              });
  }
  // Harvest targets have no owner and skip this check. Only the owner's eid is kept for the
  // callback, which is enough to move the camera there if the player would rather watch.
  if (!isHarvest && owner && !tap.IsOwnerSite() && tap.context->IsInCombat(*owner)) {
    return MarchMenu::AskAboutBattle("ID_BATTLE_TARGET_IN_PROGRESS_RALLY", /*tapOutsideMeansWatch=*/true,
                                     [pos = tap.pos, type, targetId, eid = owner->eid](bool wantsRally) {
                                       if (wantsRally) {
                                         MarchMenu::BuildMarch(pos, type, targetId);
                                       } else {
                                         Dispatcher::Dispatch(CenterOnEntity{eid});
                                       }
                                     });
  }
  MarchMenu::BuildMarch(tap.pos, type, targetId);
}

void ShowAllianceRequired(const MenuTap&) {
  FloatingTextManager::SpawnTextUI("ID_ALLIANCE_RALLY_START_PROMPT_FAILED_NOALLIANCE");
}

// Looks the rally up again by position. If none is pending there any more, the request is still
// dispatched, with an invalid target position and empty ids.
void JoinRally(const MenuTap& tap) {
  const EntityData* rally = RallyUtils::GetPendingRallyAt(*tap.context, tap.pos, AllianceUtils::LocalAID());
  const HexPos target = rally ? rally->groupData->targetPos : HexPos::Invalid;
  const std::string targetId = rally ? rally->groupData->targetId : "";
  // The rally's own target id decides the kind of join: an id found among the harvestables of the
  // world rules means a harvest rally.
  const bool isHarvest = WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(targetId);
  Dispatcher::Dispatch(MarchBuilder::TryToBuildMarch(
      tap.pos, target, isHarvest ? TargetType::JoinHarvestRally : TargetType::JoinAttackRally, targetId,
      rally ? rally->eid : ""));
}

// The rally is looked up at the moment of the tap, so one that has launched or vanished since the
// menu opened is silently ignored.
void CallRallyOff(const MenuTap& tap) {
  const EntityData* rally = RallyUtils::GetPendingRallyAt(*tap.context, tap.pos, AllianceUtils::LocalAID());
  if (rally) Dispatcher::Dispatch(CancelRally{rally->eid});
}

// Pairs each action name with its function. The entry for players without an alliance only
// explains the requirement, but StartRally checks for it as well.
const MenuAction rallyActions[] = {
    {"StartRally", StartRally},
    {"StartRallyNoAlliance", ShowAllianceRequired},
    {"RallyJoin", JoinRally},
    {"RallyCancel", CallRallyOff},
};

}  // namespace
