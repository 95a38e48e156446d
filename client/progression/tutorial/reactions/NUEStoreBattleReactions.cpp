// The tutorial's reactions to the player's battles.

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Enum.h"

void NUEStore::RegisterBattles() {
  RegisterHandler(&NUEStore::HandleCombatPhase);
  RegisterHandler(&NUEStore::HandleCombatDeploy);
  RegisterHandler(&NUEStore::HandleCombatEntityDestroyed);
  RegisterHandler(&NUEStore::HandleCombatResultsClosed);
  AdvanceOn<CombatResultsNoRewards>("CombatResultsNoRewardsBeat");
}

void NUEStore::HandleOnCombatAdded(const CombatManager::Combat& combat) {
  const NUEStepsConfig* step = GetState()->NUEEnabled() ? CurrentStep() : nullptr;
  const bool joinsByItself = step && step->continueType == "AutoJoinCombat";
  if (!joinsByItself && !(step && step->continueType == "OnJoinCombat")) return;
  if (step->continueValue.empty()) return AdvanceNUE();
  auto& combats = *Hux::Zentro::Hub::Find<CombatManager>();
  const auto ownCombat = combats.GetCombatByCommanderId(step->continueValue);
  if (!ownCombat && step->continueValue != "Any") return;
  if (joinsByItself) {
    std::string battle = combat->BattleKnobId;
    if (ownCombat) {
      auto combatCopy = std::make_shared<CombatInstanceData>(*ownCombat);
      combatCopy->ButtonsStartInactive = 1;
      battle = combatCopy->BattleKnobId;
      combats.AddCombat(std::move(combatCopy));
    }
    combats.JoinCombat(battle, /*observer=*/false, WorldViewUtils::GetLookAtPositionHash());
    // While the game mode changes, no battle can be joined, and OnUpdate tries again later. Joining also closes
    // windows, which may already have ended the step.
    if (combats.ActiveBattleKnobId().empty() || CurrentStep() != step) return;
  }
  AdvanceNUE();
}

// Joins the player's battle as soon as possible, if the step is "AutoJoinCombat". This step lasts until the player has
// joined, wherever they go.
void NUEStore::JoinWaitingCombat() {
  const NUEStepsConfig* step = GetState()->NUEEnabled() ? CurrentStep() : nullptr;
  const auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  if (!combats || !step || step->continueType != "AutoJoinCombat") return;
  if (!combats->ActiveBattleKnobId().empty()) return AdvanceNUE();
  const auto ownCombat = combats->GetCombatByUid(LocalPlayerUtils::uid());
  if (ownCombat && CombatManager::ValidateCombat(*ownCombat)) HandleOnCombatAdded(ownCombat);
}

// Completes the module of the first battle if the backend reports the victory only when the player is already home
// again, after a lost connection. Otherwise the module would lead back to the battle. Returns false if there was
// nothing to complete.
static bool CountLateVictory(const NUEState& state) {
  const auto* module =
      RulesFacade::Instance().GetNUEModuleConfig(NUEUtils::GetModuleIdByRefId(NUEUtils::NUE_MODULE_FIRST_COMBAT));
  if (!module || state.gameMode == module->requiredMode || NUEUtils::IsModuleCompleted(*state.nueData, *module)) {
    return false;
  }
  NUEUtils::CompleteModule(module->id);
  return true;
}

void NUEStore::HandleOnCombatOutcome(const CombatOutcomeEvent& outcome) {
  if (!GetState()->NUEEnabled()) return;
  const NUEStepsConfig* step = CurrentStep();
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(GetState()->nueData->currentModule);
  if (step && step->continueType == "OnCombatComplete") {
    AdvanceNUE();
  } else if (module && (module->requiredMode == "Combat" || module->refId == NUEUtils::NUE_MODULE_LAST_COMBAT)) {
    SetModuleComplete();  // even if the player has not followed its steps
  }
  HandleGameAction("ExitCombat");
  const bool isWon = outcome.outcome == CombatOutcome::Victory;
  HandleGameAction(isWon ? "WinCombat" : "LoseCombat");
  if (!isWon || !CountLateVictory(*GetState())) return;
  MutableState().UpdateNUEValid();
  if (GetState()->IsInRegion() || GetState()->IsInWorld()) StartupNUE();
}

void NUEStore::HandleCombatPhase(const CombatPhase& action) {
  constexpr std::string_view kPrefix = "kCP_";
  const std::string_view name = engine::EnumName(action.phase);
  AdvanceForContinueType("CombatPhase", name.substr(name.starts_with(kPrefix) ? kPrefix.size() : 0));
}

void NUEStore::HandleCombatDeploy(const CombatDeploy&) {
  AdvanceForContinueType("CombatDeploy", std::to_string(++MutableState().deploys));
}

void NUEStore::HandleCombatEntityDestroyed(const CombatEntityDestroyed& action) {
  if (action.Config && action.Config->HasAttribute("PrimaryDefensive")) AdvanceForContinueType("CombatEntityDestroyed");
}

// Cancels the hints on the results screen, since the player has closed it without following them.
static void CancelResultsScreenHints(NUEStore& tutorial) {
  const auto state = tutorial.GetState();
  if (!state->NUEActive()) return;
  for (const auto refId :
       {NUEUtils::NUE_MODULE_CAMPAIGN_LOSS_UPGRADE_UNIT, NUEUtils::NUE_MODULE_CAMPAIGN_LOSS_UPGRADE_COMMANDER}) {
    if (NUEUtils::IsRunning(*state->nueData, refId)) return tutorial.CancelCurrentModule();
  }
}

void NUEStore::HandleCombatResultsClosed(const CombatResultsClosed& action) {
  CancelResultsScreenHints(*this);
  if (action.victoryState != SimBridge::kVS_None) return;
  if (action.combatType == CombatType::Campaign) HandleGameAction("CampaignCombatLoss");
  if (action.combatType == CombatType::AvE) HandleGameAction("AVECombatLoss");
  if (action.combatType == CombatType::World) HandleGameAction("WorldCombatLoss");
}
