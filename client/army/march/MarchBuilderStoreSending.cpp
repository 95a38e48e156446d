/*
 * Takes the army chosen in the selection window through the last checks and dispatches its order.
 * OnSendSelectedArmy hands targets outside the world to DispatchNonWorldCommands; for the others
 * it checks commander, target and cost, and asks for confirmation if the player's shield is
 * affected. The direct path and a confirmed question both end in DispatchCommandsAndClose.
 * Commander and deck come from ArmySelectStore, while hex, move type and rally data come from this
 * store's state, so both must describe the same march.
 */
#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/march/CommandersBusyModal.h"
#include "client/army/march/MarchBuilderStore.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/progression/dailies/DailyObjectivesWindow.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/StaminaISDP.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using ArmySelect::ArmySelectStore;
using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using WorldShared::CombatUtils;
using WorldShared::EntityEnteredHexOutcome;

namespace MarchBuilder {

static void CommandFailed(const std::string& reason) {
  FloatingTextManager::SpawnTextUI(reason);
  AudioError::Play();
}

// Returns the id of what an army finds at the target; empty if there is nothing.
static std::string TargetIdOf(const ArmySelect::TargetInfo& target) {
  // The entity takes precedence over the object. If an army now stands on a harvestable, the
  // result is the army's eid and no longer the object's oid, which shows up as a change.
  if (target.entity) return target.entity->eid;
  return target.obj ? target.obj->oid : std::string();
}

// Refuses the march and closes the window if something else is at the target by now. An order names only a hex, so an
// army that was to harvest or encamp there would attack whoever has arrived, which also ends the player's shield.
bool MarchBuilderStore::TryToRefuseChangedTarget() const {
  // The target of a rally that the player joins may not have been loaded, and the tutorial would wait forever for an
  // army that stays at home.
  const bool isExempt = GetState()->commandPos != HexPos::Invalid || NUEUtils::IsNUEOnRails();
  // A valid commandPos marks the exempt rally case. Without a context there is no continent from
  // which to read the present target.
  if (!context || isExempt) return false;
  // Compares the hex as it is now with the target stored when the army was being selected. Two
  // empty ids are equal, so a hex that was empty and still is passes; an empty hex that has gained
  // an army compares "" with its eid and is refused.
  if (TargetIdOf(*GetTargetInfo()) == TargetIdOf(*ArmySelectStore::Instance().GetState()->targetInfo)) return false;
  CommandFailed("ID_MOVE_ARMY_ERROR_cannot_move");
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
  return true;
}

void MarchBuilderStore::OnSendSelectedArmy(const SendSelectedArmy&) {
  const auto choice = ArmySelectStore::Instance().GetState();
  if (choice->selectedCommanderId.empty()) return;
  // Campaign and AvE battles involve no hex, so the checks below for busy commanders, move costs
  // and shields don't apply to them.
  if (!choice->targetInfo->HasFlagSet(TargetType::World)) return DispatchNonWorldCommands();
  const auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  const auto commander =
      commanders ? commanders->GetFirstCommanderWithCommanderId(choice->selectedCommanderId) : nullptr;
  if (!commander || !context) return;

  // The commander's own problems come first, so the player learns of them before being asked about
  // costs or the shield. The injury text exists per faction, with the faction's name in capitals
  // at the end of the key.
  if (ClientCommanderUtils::IsDead(*commander)) {
    return CommandFailed("ID_COMMANDER_INJURED_" + engine::ToUpper(LocalPlayerUtils::Faction()));
  }
  if (ClientCommanderUtils::IsRecovering(*commander)) return CommandFailed("ID_COMMANDER_RECOVERING");
  if (ClientCommanderUtils::IsBusy(*context, *commander, /*countGateArmiesAsBusy=*/true)) {
    return CommandFailed(CommandersBusyModal::WhyBusy(commander->commanderId));
  }
  // Must come before the cost and shield checks, which would otherwise judge a target that the
  // player hasn't seen.
  if (TryToRefuseChangedTarget()) return;
  std::optional<RedeemerObject> cost;
  // The cost is worked out for TargetHex, which prefers commandPos to pos if it is set. On
  // failure, cost says what is lacking.
  if (!ClientCommanderUtils::CanAffordMoveOrder(*context, GetState()->TargetHex(), cost)) {
    return HandleNotAffordMove(cost);
  }

  // Without a selected deck the power is computed with an empty one.
  const std::int32_t cooldown =
      GetShieldCooldown(*commander, ArmySelectUtils::GetSelectedDeck(*choice).value_or(ArmySelectUtils::Deck()));
  const bool breaksShield = WillBreakShield();
  // A cooldown above 0 decides the duration in the question, whether or not the shield breaks;
  // breaksShield then only picks the wording. With no cooldown but a breaking shield, the duration
  // is the global CeaseFireBreakCooldownSeconds. With neither, the army leaves at once.
  if (cooldown > 0) {
    Confirm(breaksShield ? "ID_WORLD_RADIAL_SHIELD_ATTACK_COOLDOWN_CONFIRM" : "ID_WORLD_RADIAL_SHIELD_COOLDOWN_CONFIRM",
            cooldown);
  } else if (breaksShield) {
    Confirm("ID_WORLD_RADIAL_SHIELD_ATTACK_CONFIRM",
            BalanceDataFacade::Instance().global_values().CeaseFireBreakCooldownSeconds);
  } else {
    DispatchCommandsAndClose();
  }
}

// Returns the seconds for which the shield would be unavailable after this order, 0 if the order
// has no such effect. Only attacks and attack rallies are looked at, each with the outcome that
// entering the hex would have: joining a group or starting combat.
std::int32_t MarchBuilderStore::GetShieldCooldown(const CommanderData& commander,
                                                  const std::vector<std::string>& deck) const {
  const auto state = GetState();
  // The power is measured against the target as it is now, not against the one stored in the
  // selection window.
  const std::int32_t myPower = ArmySelectUtils::GetLocalArmyPower(commander, deck, *GetTargetInfo());
  const std::int64_t uid = LocalPlayerUtils::uid();
  const std::int64_t aid = AllianceUtils::LocalAID();
  const auto faction = LocalPlayerUtils::EntityFaction();
  switch (state->moveType) {
    case TargetType::StartAttackRally:
      return CombatUtils::GetRallyStartShieldCooldown(*context, myPower, uid, aid, faction, state->pos);
    case TargetType::JoinAttackRally:
      return CombatUtils::GetMoveOrderShieldCooldown(*context, myPower, uid, aid, faction, state->pos,
                                                     EntityEnteredHexOutcome::JoinGroup);
    case TargetType::Attack:
      return CombatUtils::GetMoveOrderShieldCooldown(*context, myPower, uid, aid, faction, state->pos,
                                                     EntityEnteredHexOutcome::StartPVPCombat);
    default: return 0;
  }
}

bool MarchBuilderStore::WillBreakShield() const {
  const auto state = GetState();
  const std::int64_t uid = LocalPlayerUtils::uid();
  const std::int64_t aid = AllianceUtils::LocalAID();
  switch (state->moveType) {
    case TargetType::StartAttackRally: return CombatUtils::WillRallyStartBreakShield(*context, uid, aid, state->pos);
    case TargetType::JoinAttackRally:
      return CombatUtils::WillMoveOrderBreakShield(*context, uid, aid, state->pos, EntityEnteredHexOutcome::JoinGroup,
                                                   state->rallyLeaderEid);
    case TargetType::Attack:
      return CombatUtils::WillMoveOrderBreakShield(*context, uid, aid, state->pos,
                                                   EntityEnteredHexOutcome::StartPVPCombat, state->rallyLeaderEid);
    // Claiming or reinforcing a site breaks a shield if the player's home base has one; without a
    // base there is nothing to break. GetShieldCooldown returns 0 for these types, so their
    // question shows the global duration.
    case TargetType::ClaimSacredSite:
    case TargetType::ClaimControlPoint:
    case TargetType::ReinforceControlPoint:
    case TargetType::ReinforceSacredSite: {
      const auto base = WorldShared::EntityUtils::GetHomeBase(*context, uid);
      return base && CombatUtils::HasShield(*context, *base);
    }
    // Harvests, for instance, leave the shield alone and need no question.
    default: return false;
  }
}

// Returns at once; the order goes out from the callback if the player agrees. The callback uses
// this, so the store has to exist until the answer comes.
void MarchBuilderStore::Confirm(std::string_view question, std::int64_t seconds) {
  GenericModal::Open({.msg = Localizer::Substitute(question, "duration", TimeUtils::GameFormatSeconds(seconds)),
                      .leftButtonText = "ID_YES",
                      .rightButtonText = "ID_NO"},
                     [this](bool isConfirmed) {
                       // The target is compared again because the hex can change while the
                       // question is open.
                       if (isConfirmed && !TryToRefuseChangedTarget()) DispatchCommandsAndClose();
                     });
}

void MarchBuilderStore::DispatchCommandsAndClose() {
  AudioSelect::Play();
  const auto state = GetState();
  const auto choice = ArmySelectStore::Instance().GetState();
  // These references point into choice, which therefore has to stay in scope until the dispatch is
  // done.
  const std::string &commanderId = choice->selectedCommanderId, &armyId = choice->selectedDeckId;
  // Starting a rally needs the waiting time, while the other orders need to know whether they join
  // a rally and who leads it. Both go to pos; commandPos only matters for the cost and the target
  // check.
  if (state->moveType == TargetType::StartAttackRally || state->moveType == TargetType::StartHarvestRally) {
    Dispatcher::Dispatch(AssembleAndStartRally{commanderId, armyId, state->pos, state->rallyDurationIndex});
  } else {
    const bool isJoining =
        state->moveType == TargetType::JoinAttackRally || state->moveType == TargetType::JoinHarvestRally;
    Dispatcher::Dispatch(AssembleAndSendArmy{commanderId, armyId, state->pos, isJoining, state->rallyLeaderEid});
  }
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
}

void MarchBuilderStore::DispatchNonWorldCommands() const {
  AudioSelect::Play();
  const auto choice = ArmySelectStore::Instance().GetState();
  const TargetInfo& target = *choice->targetInfo;
  // A campaign battle is identified by the configId of its object. A campaign target without an
  // object fails both conditions and ends in the error log.
  if (target.type == TargetType::Campaign && target.obj) {
    Dispatcher::Dispatch(
        AssembleAndStartCampaignBattle{choice->selectedCommanderId, choice->selectedDeckId, target.obj->configId});
  } else if (target.type == TargetType::AvE) {
    Dispatcher::Dispatch(StartAvEBattle{choice->selectedCommanderId, choice->selectedDeckId});
  } else {
    log.Error("Unknown moveType=" + std::string(engine::EnumName(target.type)));
  }
}

// Offers a way to get what the order lacks. An empty cost, or a resource other than the two below,
// shows nothing.
void MarchBuilderStore::HandleNotAffordMove(const std::optional<RedeemerObject>& cost) {
  if (!cost) return;
  if (cost->data == "pve") {
    // The quantity is limited to the 32-bit range that the popup takes: 3,000,000,000 becomes
    // 2,147,483,647 and doesn't wrap to a negative number.
    ItemSelectorPopup::Open(std::make_shared<StaminaISDP>(engine::Saturate<std::int32_t>(cost->quantity)));
  } else if (cost->data == "rally") {
    // Rally items are earned through daily objectives, so the button of the modal opens that
    // window.
    ItemModal::Open({.data = RulesFacade::Instance().GetDisplayableGoodById("rally", {}),
                     .cb = [](const engine::Value&) { DailyObjectivesWindow::Open(); },
                     .requiredAmount = 1});
  }
}

}  // namespace MarchBuilder
