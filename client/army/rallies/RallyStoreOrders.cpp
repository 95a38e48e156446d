// RallyStore: the player's orders for rallies.

#include <algorithm>

#include "client/army/rallies/PendingRallyDetailsControllerView.h"
#include "client/army/rallies/RallyAPI.h"
#include "client/army/rallies/RallyStore.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/select/ArmySelectView.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldManager.h"
#include "client/world/details/WorldDetailsPopup.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using Hux::Localizer;
using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityData;
using WorldShared::RallyJoinOutcome;
using WorldShared::RallyUtils;

// Builds a new object for each request, so the endpoint is the one the hub holds at that moment.
static RallyAPI CreateRallyAPI() { return RallyAPI(*Hub::Instance()->ApiEndPoint()); }
static void CloseRallyPopups() { Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup()); }

// ---- Starting and joining

static void OnStartReply(const std::string& error, const WorldAPI::ResponsePtr& response) {
  // A non-empty `error` wins. The reply's own `err` is read only if `error` is empty and there is
  // a reply; with an empty `error` and a null reply, `reason` is empty and nothing is logged.
  const std::string reason = error.empty() && response ? response->err.value_or("") : error;
  if (!reason.empty()) engine::log::Error("The rally could not begin: {}", reason);
}

// Only sends the request; no list changes here, and the reply is checked for nothing but an error
// to log.
void RallyStore::OnAssembleAndStartRally(const MarchBuilder::AssembleAndStartRally& action) {
  if (!context) return;
  CreateRallyAPI().AssembleAndStartRally(context->continent().CID(), action.commanderId, action.armyId, action.pos,
                                         action.durationIndex, &OnStartReply);
}

// Derives the text id from the enumerator's name, so Failed_JoinerTooLow becomes
// ID_ALLIANCE_RALLY_JOIN_PROMPT_FAILED_JOINERTOOLOW. Renaming an enumerator therefore needs a
// matching change to the texts.
static void ExplainRefusedJoin(RallyJoinOutcome outcome) {
  const std::string text = "ID_ALLIANCE_RALLY_JOIN_PROMPT_" + engine::ToUpper(engine::EnumName(outcome));
  // Other refusals pass the bare id on; this one has a level to fill in first.
  if (outcome != RallyJoinOutcome::Failed_JoinerTooLow) return FloatingTextManager::SpawnTextUI(text);
  const int level = BalanceDataFacade::Instance().global_values().MinLvToAtk;
  FloatingTextManager::SpawnTextUI(Localizer::Substitute(text, "level", level));
}

void RallyStore::OnRallyJoinClicked(const RallyJoinClicked& action) {
  if (!context) return;
  const Entity leader = context->continent().TryGetEntity(action.rallyLeaderId);
  // `ShouldAllowJoinGroup` takes a reference, so a leader that is no longer on the continent is
  // turned into Failed_NoGroup here, and the player still gets an explanation.
  const auto outcome =
      leader ? LocalPlayerUtils::ShouldAllowJoinGroup(*context, *leader) : RallyJoinOutcome::Failed_NoGroup;
  if (outcome != RallyJoinOutcome::Success) return ExplainRefusedJoin(outcome);
  if (!leader->groupData) return;
  const WorldShared::GroupData& group = *leader->groupData;
  // The id of the target decides the kind of march: one found among the harvestables makes it a
  // harvest rally, any other counts as an attack.
  const bool isHarvest = WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(group.targetId);
  Dispatcher::Dispatch(MarchBuilder::TryToBuildMarch(
      leader->pos.next, group.targetPos, isHarvest ? TargetType::JoinHarvestRally : TargetType::JoinAttackRally,
      group.targetId, leader->eid));
}

void RallyStore::OnTryToReinforce(const TryToReinforce& action) {
  const Entity& target = action.targetEntity;
  if (!context || !target) return;
  const RallyJoinOutcome outcome = LocalPlayerUtils::ShouldAllowJoinGroup(*context, *target);
  if (outcome != RallyJoinOutcome::Success) return ExplainRefusedJoin(outcome);
  // Reinforcing has no second destination beyond the target's own hex, hence HexPos::Invalid where
  // a joined rally passes its `targetPos`.
  Dispatcher::Dispatch(MarchBuilder::TryToBuildMarch(target->pos.next, HexPos::Invalid,
                                                     ArmySelectUtils::GetTargetTypeForReinforce(*target), "Attack"));
}

// ---- Launching and canceling

bool RallyStore::AnyMembersJoiningRally(const EntityData& leader) const {
  if (!leader.groupData) {
    log.Error("AnyMembersJoiningRally groupData == null");
    return false;
  }
  // A full rally, say 4 participants of 4, counts as having nobody on the way, so `OnLaunchRally`
  // launches it without asking.
  if (std::ssize(leader.groupData->participants) >= leader.groupData->maxParticipants) return false;
  // Armies may be heading for the leader's hex for other reasons, so alliance, intent and leader
  // must all match. `context` is read unchecked here; the caller has to make sure that it exists.
  return std::ranges::any_of(context->continent().GetIncomingEntitiesAt(leader.pos.next), [&](const Entity& entity) {
    return entity->aid == leader.aid && entity->moveIntent == WorldShared::EntityEnteredHexOutcome::JoinGroup &&
           entity->rallyLeaderEid == leader.eid;
  });
}

void RallyStore::OnLaunchRally(const LaunchRally& action) {
  // A missing continent also yields a null leader, so the one check below covers both and
  // `AnyMembersJoiningRally` may rely on `context`.
  const Entity leader = context ? context->continent().TryGetEntity(action.eid) : nullptr;
  if (!leader) return;
  if (!AnyMembersJoiningRally(*leader)) return Launch(action.eid);
  // The answer comes after this method has returned, so the callback owns a copy of the eid. It
  // keeps no leader record, because `Launch` looks the leader up again.
  GenericModal::Open({.title = "ID_EARLY_LAUNCH_ENROUTE_TITLE",
                      .msg = "ID_EARLY_LAUNCH_ENROUTE_TEXT",
                      .leftButtonText = "ID_YES",
                      .rightButtonText = "ID_NO"},
                     [this, eid = action.eid](bool isYes) {
                       if (isYes) Launch(eid);
                     });
}

// Does nothing if the rally has left before the player confirmed the launch.
void RallyStore::Launch(const std::string& eid) const {
  const Entity leader = context ? context->continent().TryGetEntity(eid) : nullptr;
  if (!leader || !RallyUtils::IsGathering(*leader)) return;
  // The popups close before the request goes out, whatever the reply will be; the reply itself is
  // ignored.
  CloseRallyPopups();
  Hub::Find<WorldManager>()->LaunchRally(context->continent().CID(), eid, [](const WorldManager::Response&) {});
}

void RallyStore::OnCancelRally(const CancelRally& action) {
  if (!context || !context->continent().TryGetEntity(action.eid)) return;
  // The continent's id is copied while the question is asked, so a later "yes" still names that
  // continent even if `context` has changed or become null by then. The rally's existence is
  // checked only before the dialog opens.
  GenericModal::Open({.msg = "ID_UI_RALLY_CANCEL_CONFIRM", .leftButtonText = "ID_YES", .rightButtonText = "ID_NO"},
                     [cid = context->continent().CID(), eid = action.eid](bool isYes) {
                       if (!isYes) return;
                       Hub::Find<WorldManager>()->CancelRally(cid, eid, [](const std::string&) {});
                       CloseRallyPopups();
                       Dispatcher::Dispatch(ClearSelectionAction{});
                     });
}

void RallyStore::OnChangeRallyMatchType(const ChangeRallyMatchType& action) {
  if (!context) return;
  CreateRallyAPI().ChangeMatchType(context->continent().CID(), action.type,
                                   [](const std::string&, const WorldAPI::ResponsePtr&) {});
}

// ---- Details

void RallyStore::OnRallyGotoClicked(const RallyGotoClicked& action) {
  // With the map open, moving the camera is enough. Otherwise the position travels in the init
  // data of the world mode, which centers nothing until the transition has brought the map up.
  if (inWorld) return Dispatcher::Dispatch(CenterOnHex{action.pos});
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData::At(action.pos),
                                           WylGameplay::TransitionType::None);
}

// Passes the target to the stores that the details window reads, then opens the window.
void RallyStore::ShowDetails(const State::Rally& rally, TargetInfo target) {
  // The published state is replaced as a whole: copy it, change the copy, set the copy. `rally`
  // must not be null, and all three callers check that first.
  State next = *GetState();
  next.CurrentPendingRally = rally;
  SetState(std::move(next));
  target.obj = rally->targetObject;
  ArmySelectView::CloseWindow();
  Dispatcher::Dispatch(ArmySelect::SetTargetInfo{std::make_shared<const TargetInfo>(std::move(target))});
  Dispatcher::Dispatch(MarchBuilder::SetTargetMode{MarchBuilder::TargetMode::Portrait});
  // Dispatched last, after the target and the mode, so that the window opens on the new rally and
  // not on the previous target.
  Dispatcher::Dispatch(ShowPendingRallyDetailsHack{});
}

void RallyStore::OnShowPendingRallyDetails(const ShowPendingRallyDetails& action) {
  const State::Rally& rally = action.activeRally;
  // The group data is required, unlike for the two defense variants, because the target's position
  // is read from it.
  if (!context || !rally || !rally->leaderEntity || !rally->leaderEntity->groupData) return;
  TargetInfo target;
  // A rally without a target entity is shown as a harvest. `target.entity` is then null, and so is
  // the pointer handed to `GetTargetHealth`.
  target.type = rally->targetEntity ? TargetType::ViewAttackRally : TargetType::ViewHarvestRally;
  target.entity = rally->targetEntity;
  target.pos = rally->leaderEntity->groupData->targetPos;
  target.health = ArmySelectUtils::GetTargetHealth(*context, target.entity.get());
  ShowDetails(rally, std::move(target));
}

// In a defense rally `leaderEntity` is the place being defended, so it serves as the target
// itself. `health` keeps its default unless the caller sets it.
static TargetInfo MakeDefenseTarget(const RallyStore::Entity& leader) {
  TargetInfo target;
  target.type = ArmySelectUtils::GetTargetTypeForReinforce(*leader);
  target.entity = leader;
  target.pos = leader->pos.next;
  return target;
}

void RallyStore::OnShowPendingBaseDefenseRallyDetails(const ShowPendingBaseDefenseRallyDetails& action) {
  const State::Rally& rally = action.activeRally;
  if (!context || !rally || !rally->leaderEntity) return;
  TargetInfo target = MakeDefenseTarget(rally->leaderEntity);
  target.health = ArmySelectUtils::GetTargetHealth(*context, target.entity.get());
  ShowDetails(rally, std::move(target));
}

void RallyStore::OnShowPendingSSSDefenseRallyDetails(const ShowPendingSSSDefenseRallyDetails& action) {
  const State::Rally& rally = action.activeRally;
  // No health is looked up for a site, which is why this handler, unlike the one for bases, does
  // not need `context`.
  if (rally && rally->leaderEntity) ShowDetails(rally, MakeDefenseTarget(rally->leaderEntity));
}

void RallyStore::OnShowPendingRallyDetailsHack(const ShowPendingRallyDetailsHack&) {
  PendingRallyDetailsControllerView::Open();
}

static void OpenRallyList(WorldDetailsPopup::Mode mode, const std::string& groupEID) {
  // Both lists pass through this check, so disabling the one element WM_NODE_DETAILS blocks
  // members and battles alike.
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_NODE_DETAILS)) return;
  WorldDetailsPopup::Open(mode, groupEID);
}

void RallyStore::OnOpenRallyMemberList(const OpenRallyMemberList& action) {
  OpenRallyList(WorldDetailsPopup::Mode::GroupMembers, action.groupEID);
}

void RallyStore::OnOpenRallyBattleList(const OpenRallyBattleList& action) {
  OpenRallyList(WorldDetailsPopup::Mode::GroupBattles, action.groupEID);
}
