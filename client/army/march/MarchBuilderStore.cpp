/*
 * Decides what happens when the player wants to march: a prompt, a popup about busy commanders,
 * the choice of a rally time, or the march window itself. OnTryToBuildMarch runs the checks in
 * order and stops at the first that applies. What passes ends in ShowBuilder, which fills
 * ArmySelectStore and then opens the window. Rallies take a detour through the time popup and come
 * back as ShowMarchBuilder, which skips the checks.
 */
#include "client/army/march/MarchBuilderStore.h"

#include <algorithm>
#include <utility>

#include "client/army/ArmyUtils.h"
#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/march/CommandersBusyModal.h"
#include "client/army/march/MarchBuilderControllerView.h"
#include "client/army/rallies/RallyDonatePopup.h"
#include "client/army/rallies/RallyTimeSelectPopup.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/select/ArmySelectView.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/MovementUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/SelectionActions.h"

using ArmySelect::TargetInfo;
using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;

namespace MarchBuilder {

MarchBuilderStore::MarchBuilderStore() {
  // Each handler is chosen by the action type it takes as its parameter, so a new action needs a
  // line here to reach its method.
  RegisterHandler(&MarchBuilderStore::OnContinentContextChanged);
  RegisterHandler(&MarchBuilderStore::OnTryToBuildMarch);
  RegisterHandler(&MarchBuilderStore::OnShowMarchBuilder);
  RegisterHandler(&MarchBuilderStore::OnSetTargetMode);
  RegisterHandler(&MarchBuilderStore::OnOpenMarchBuilderWindow);
  RegisterHandler(&MarchBuilderStore::OnSendSelectedArmy);
  RegisterHandler(&MarchBuilderStore::OnSetRallyDuration);
  RegisterHandler(&MarchBuilderStore::OnSetRewardsMode);
  RegisterHandler(&MarchBuilderStore::OnShowBusyCommanders);
}

std::shared_ptr<ArmySelect::TargetInfo> MarchBuilderStore::GetTargetInfo() const {
  const auto state = GetState();
  // Two hexes are in play: `pos` is where the army goes, while owner, object, cost and health are
  // looked up at the target hex. The state must already hold the new march and `context` must not
  // be null, as neither is checked here.
  const HexPos hex = state->TargetHex();
  auto target = std::make_shared<TargetInfo>();
  target->type = state->moveType;
  target->pos = state->pos;
  target->entity = context->continent().GetOwnerAt(hex);
  target->obj = context->continent().GetObjectAt(hex);
  target->cost =
      WorldShared::MovementUtils::GetMoveCost(*context, hex, LocalPlayerUtils::uid(), AllianceUtils::LocalAID());
  target->health = ArmySelectUtils::GetTargetHealth(*context, target->entity.get());
  return target;
}

HUDCurrencyFlags MarchBuilderStore::GetHUDCurrencyFlags(const TargetInfo& target) {
  const bool isAttack = target.type == TargetType::Attack || target.type == TargetType::JoinAttackRally ||
                        target.type == TargetType::StartAttackRally;
  if (!isAttack) return HUDCurrencyFlags::Minimal;
  // An attack shows HC in any case and adds PvE or Rally if its cost can be paid with such a
  // redeemer. An unknown kind is logged and falls back to HC alone.
  const auto cost = WorldShared::MovementUtils::GetMoveRedeemer(target.cost);
  if (!cost) return HUDCurrencyFlags::HC;
  if (cost->data == "pve") return HUDCurrencyFlags::HC | HUDCurrencyFlags::PvE;
  if (cost->data == "rally") return HUDCurrencyFlags::HC | HUDCurrencyFlags::Rally;
  Instance().log.Error("redeem type=" + std::string(cost->data) + " not handled");
  return HUDCurrencyFlags::HC;
}

static std::vector<std::string> GetValidCommanderIds(const TargetInfo& target) {
  std::vector<std::string> ids;
  // The order is kept, and it matters: OnTryToBuildMarch picks the decks to show by the first id.
  for (const auto& commander : ClientCommanderUtils::GetValidCommandersForTarget(target)) {
    ids.push_back(commander->commanderId);
  }
  return ids;
}

void MarchBuilderStore::OnTryToBuildMarch(const TryToBuildMarch& action) {
  // The test of `context` also covers GetTargetInfo and GetUnavailableCommander, which dereference
  // it further down.
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_MOVE_ARMY) || !context) return;
  // Kept aside until the checks have passed, so a march that ends in one of the prompts below does
  // not overwrite the stored one here.
  State next{.pos = action.pos,
             .commandPos = action.commandPos,
             .moveType = action.moveType,
             .rallyLeaderEid = action.rallyLeaderEid,
             .targetId = action.targetId};
  // Each of these calls returns true if it has dealt with the march itself. The last one checks
  // the target hex, which can differ from the destination.
  if (TryToShowInvalidUserStatePrompts(action.pos, action.moveType)) return;
  if (TryToAutoSelectCommander(action.pos, action.moveType)) return;
  if (TryToShowInvalidTargetPrompts(next.TargetHex(), action.moveType)) return;
  // A donation needs no commander, so it leaves before the open march window is closed and the
  // state is replaced.
  if (action.moveType == TargetType::DonateToCP) {
    RallyDonatePopup::Open(action.pos);
    return Dispatcher::Dispatch(ClearSelectionAction{});
  }

  ArmySelectView::CloseWindow();
  // Closes the choice of times for an earlier target, because its rally would be sent to the new one.
  if (auto* windows = Hux::WindowManager::Instance()) windows->Close(QueltWindowLayer::Popup(), "RallyTimeSelectPopup");
  // Must come before GetTargetInfo, which reads the march from the state. `next` has been moved
  // from and must not be used after this.
  SetState(std::move(next));
  Dispatcher::Dispatch(ClearSelectionAction{});
  const std::shared_ptr<const TargetInfo> target = GetTargetInfo();
  if (target->obj && action.moveType == TargetType::Attack && NUEUtils::WantsFirstPatrolContextual()) {
    return Dispatcher::Dispatch(FirstPatrolContextual{action.pos});
  }
  const CommanderIds commanderIds = GetValidCommanderIds(*target);
  // An empty list of commanders gives an empty id too, so the march window then opens without
  // commanders instead of the busy popup.
  if (const std::string busyCommanderId = GetUnavailableCommander(commanderIds); !busyCommanderId.empty()) {
    Dispatcher::Dispatch(ArmySelect::SetCommanderList{{busyCommanderId}});
    Dispatcher::Dispatch(ArmySelect::SetCommander{});  // otherwise the next march would begin with the busy one
    return Dispatcher::Dispatch(ShowBusyCommanders{busyCommanderId});
  }
  // Comes after the busy check, so a player whose commanders are all away hears about them first,
  // not about another army slot.
  if (TryToPromptUserToRentArmySlot()) return;
  if (action.moveType == TargetType::StartHarvestRally || action.moveType == TargetType::StartAttackRally) {
    return RallyTimeSelectPopup::Open(target);  // dispatches ShowMarchBuilder later
  }
  // The view points into `commanderIds`, which lives until the end of this method. It stays empty
  // if no commander suits the target.
  const std::string_view firstId = commanderIds.empty() ? std::string_view() : commanderIds.front();
  ShowBuilder(target, commanderIds, ArmyUtils::GetDecksIdsForDisplay(firstId));
}

// Returns the commander to show as unavailable: preferably one without health, then one who is recovering, away, or
// defending the gate. Returns an empty id if any of the commanders is available.
std::string MarchBuilderStore::GetUnavailableCommander(const CommanderIds& ids) const {
  const auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  constexpr int kAvailable = 4;  // all unavailable commanders have a lower rank
  std::string preferredId;
  int preferredRank = kAvailable;
  for (const std::string& id : ids) {
    const auto commander = commanders ? commanders->GetFirstCommanderWithCommanderId(id) : nullptr;
    // A commander without data ends the search just like an available one, with an empty id.
    if (!commander) return {};
    int rank = kAvailable;
    // With A recovering (1), B at the gate (3) and C without health (0), C is returned. A fourth
    // commander who is available would end the loop with an empty id. On equal ranks the earlier
    // id stays, because only a lower rank replaces it.
    if (ClientCommanderUtils::IsDead(*commander)) {
      rank = 0;
    } else if (ClientCommanderUtils::IsRecovering(*commander)) {
      rank = 1;
    } else if (ClientCommanderUtils::IsBusy(*context, *commander, /*countGateArmiesAsBusy=*/true)) {
      rank = ClientCommanderUtils::IsDefendingGate(id) ? 3 : 2;
    }
    if (rank == kAvailable) return {};
    if (rank < preferredRank) {
      preferredRank = rank;
      preferredId = id;
    }
  }
  return preferredId;
}

void MarchBuilderStore::OnShowMarchBuilder(const ShowMarchBuilder& action) {
  if (!action.targetInfo) return;
  ArmySelectView::CloseWindow();
  // Absent and empty differ: without a list the suitable commanders are looked up, while an empty
  // list is passed on as it is.
  ShowBuilder(action.targetInfo, action.commanderIds ? *action.commanderIds : GetValidCommanderIds(*action.targetInfo),
              action.deckIds);
}

void MarchBuilderStore::ShowBuilder(const std::shared_ptr<const TargetInfo>& targetInfo,
                                    const CommanderIds& commanderIds, const std::vector<std::string>& deckIds) {
  // The move type is taken from the target, because ShowMarchBuilder carries no type of its own.
  // The window action must stay last: MarchBuilderControllerView::Open reads the target from
  // ArmySelectStore at once. The actions without arguments reset choices left from an earlier
  // march, the target view to Portrait for instance.
  Set(&State::moveType, targetInfo->type);
  Dispatcher::Dispatch(ArmySelect::SetTargetInfo{targetInfo});
  Dispatcher::Dispatch(ArmySelect::SetCommanderList{commanderIds});
  Dispatcher::Dispatch(ArmySelect::SetDeckList{deckIds});
  Dispatcher::Dispatch(ArmySelect::SetCommanderSelectMode{});
  Dispatcher::Dispatch(SetTargetMode{});
  Dispatcher::Dispatch(OpenMarchBuilderWindow{});
}

void MarchBuilderStore::OnOpenMarchBuilderWindow(const OpenMarchBuilderWindow&) { MarchBuilderControllerView::Open(); }

void MarchBuilderStore::OnShowBusyCommanders(const ShowBusyCommanders& action) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(action.commanderId);
  if (!config) return log.Error("Unknown commander " + action.commanderId);
  std::string eid;
  if (context) {
    for (const auto& entity : context->LocalEntities()) {
      // The first army of this commander wins. If there is none, or no context, the id stays
      // empty, and the popup judges the commander without an army.
      if (eid.empty() && entity->configId == action.commanderId) eid = entity->eid;
    }
  }
  CommandersBusyModal::Open(eid, *config);
}

}  // namespace MarchBuilder
