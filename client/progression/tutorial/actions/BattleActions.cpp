// Tutorial actions that control a battle. Without a battle they have no effect.

#include "client/combat/hud/deploy/CombatDeployBar.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/PlayerManagerBridge.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/session/commands/ArmyCommands.h"

using Bridge = SimBridge::PlayerManagerBridge;
constexpr int kPlayer = 0, kOpponent = 1;

static std::shared_ptr<WylCombatSim::SimContextKnob> Battle() {
  const auto* battles = WylCombatSim::SimulacrumDepot::GetInstance();
  return battles ? battles->GetCurrentKnob() : nullptr;
}

static void CombatPause(const StepCall& call) {
  const bool pause = call.Integer() != 0;
  const auto knob = Battle();
  if (!knob) return engine::log::Error("CombatPause knob == null");
  knob->PauseGame(pause);
}

static void CombatPausePlayer(const StepCall& call) {
  const int pause = call.Integer();
  const auto knob = Battle();
  if (!knob) return engine::log::Error("CombatPausePlayer knob == null");
  Bridge::LibraryPlayerManagerPausePlayer(knob->GetInternalIdent(), kOpponent, pause);
}

static void CombatDeployUnit(const StepCall& call) {
  if (call.value.empty()) return engine::log::Error("CombatDeployUnit actionValue == IsNullOrEmpty");
  const auto knob = Battle();
  if (!knob) return engine::log::Error("CombatDeployUnit knob == null");
  if (call.parts.size() < 3) return engine::log::Error("CombatDeployUnit parts < 3, {}", call.parts.size());
  SimBridge::InputBridge::LibSimDebugDeployInput(knob->GetInternalIdent(), WylCommon::HashUtils::sGenHash(call.Text()),
                                                 {call.Number(1), 0, call.Number(2)}, call.Integer(3, 1), kOpponent,
                                                 -1);
}

static void CombatReplaceDeck(const StepCall& call) {
  const auto knob = Battle();
  if (!knob || call.parts.size() < 2) return;
  const std::string loadout = call.Text(0) + "|" + call.Text(1);
  Bridge::LibraryPlayerManagerReplaceLoadout(knob->GetInternalIdent(), kPlayer, call.Integer(2, 0), loadout.c_str());
}

// Moves a copy of the card to a position, again and again, to show how to deploy it.
static void CombatDeployHint(const StepCall& call) {
  if (call.value.empty()) return engine::log::Error("CombatDeployHint actionValue == IsNullOrEmpty");
  if (!CombatDeployBar::OnNUEAnimation) {
    return engine::log::Error("CombatDeployHint CombatDeployBar.OnNUEAnimation == null");
  }
  const int card = call.Integer();
  if (call.parts.size() < 2 || card < 0) return CombatDeployBar::OnNUEAnimation(-1, engine::Vector3(0), false);
  const bool isUsual = call.parts.size() == 2;
  const engine::Vector3 to(isUsual ? -0.5f : call.Number(1), isUsual ? 0.1f : call.Number(2), 0);
  CombatDeployBar::OnNUEAnimation(card, to, true);
}

static void CombatSetEnergy(const StepCall& call) {
  const float amount = call.Number();
  if (const auto knob = Battle()) Bridge::LibraryPlayerManagerSetEnergy(knob->GetInternalIdent(), kPlayer, amount);
}

static void CombatSetEnergyRate(const StepCall& call) {
  const float amount = call.Number();
  const auto knob = Battle();
  if (knob) Bridge::LibraryPlayerManagerSetEnergyRateMultiplier(knob->GetInternalIdent(), kPlayer, amount);
}

StepTable BattleActions() {
  static const StepAction actions[] = {
      {"CombatPause", 1, 1, CombatPause},
      {"CombatPausePlayer", 1, 1, CombatPausePlayer},
      {"CombatDeployUnit", 0, 4, CombatDeployUnit},
      {"CombatReplaceDeck", 0, 3, CombatReplaceDeck},
      {"CombatDeployHint", 0, 3, CombatDeployHint},
      {"CombatSetEnergy", 1, 1, CombatSetEnergy},
      {"CombatSetEnergyRate", 1, 1, CombatSetEnergyRate},
      {"CombatStopAllArmies", 0, 0, [](const StepCall&) { SendCommand<Zindle::Army::StopAllArmies>(0); }},
  };
  return actions;
}
