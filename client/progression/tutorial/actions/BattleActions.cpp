// Tutorial actions that control a battle. Without a battle they have no effect, except for CombatStopAllArmies.

#include "client/combat/hud/deploy/CombatDeployBar.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/PlayerManagerBridge.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/data/StringUtil.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/session/commands/ArmyCommands.h"

using Bridge = SimBridge::PlayerManagerBridge;
// Player indices for the bridge. Pausing and deploying below use 1, while the changes to deck and
// energy use 0.
constexpr int kPlayer = 0, kOpponent = 1;

// Splits the raw value at '|', so the methods below can be called with a plain string and do not
// depend on how the table split its call.
static StepCall ParseBattleCall(NUEStore& store, const std::string& value) {
  return {store, value, Hux::StringUtil::Split(value, '|')};
}

// Null both when there is no depot and when no battle is current, so callers need a single check.
// The returned shared pointer keeps the context alive while they use it.
static std::shared_ptr<WylCombatSim::SimContextKnob> Battle() {
  const auto* battles = WylCombatSim::SimulacrumDepot::GetInstance();
  return battles ? battles->GetCurrentKnob() : nullptr;
}

void NUEStore::CombatPause(bool pause) {
  const auto knob = Battle();
  if (!knob) return engine::log::Error("CombatPause knob == null");
  knob->PauseGame(pause);
}

// Passes the number on unchanged, and for kOpponent; CombatPause stops the battle as a whole
// instead.
void NUEStore::CombatPausePlayer(std::int32_t pause) {
  const auto knob = Battle();
  if (!knob) return engine::log::Error("CombatPausePlayer knob == null");
  Bridge::LibraryPlayerManagerPausePlayer(knob->GetInternalIdent(), kOpponent, pause);
}

// Needs three parts: the text that is hashed to identify the unit, then two coordinates for the
// first and third component, with the second fixed at 0. A fourth part is optional, with 1 as its
// fallback. "unit|3|5" deploys at {3, 0, 5} for kOpponent.
void NUEStore::CombatDeployUnit(const std::string& actionValue) {
  if (actionValue.empty()) return engine::log::Error("CombatDeployUnit actionValue == IsNullOrEmpty");
  const auto knob = Battle();
  if (!knob) return engine::log::Error("CombatDeployUnit knob == null");
  const StepCall call = ParseBattleCall(*this, actionValue);
  if (call.parts.size() < 3) return engine::log::Error("CombatDeployUnit parts < 3, {}", call.parts.size());
  SimBridge::InputBridge::LibSimDebugDeployInput(knob->GetInternalIdent(), WylCommon::HashUtils::sGenHash(call.Text()),
                                                 {call.Number(1), 0, call.Number(2)}, call.Integer(3, 1), kOpponent,
                                                 -1);
}

// The first two parts are joined again as the loadout and the third goes separately, with 0 as its
// fallback: "a|b|4" sends "a|b" and 4. Fewer than two parts end it without a log entry.
void NUEStore::CombatReplaceDeck(const std::string& deckData) {
  const StepCall call = ParseBattleCall(*this, deckData);
  const auto knob = Battle();
  if (!knob || call.parts.size() < 2) return;
  // Held in a local because c_str() points into it and must stay valid during the bridge call.
  const std::string loadout = call.Text(0) + "|" + call.Text(1);
  Bridge::LibraryPlayerManagerReplaceLoadout(knob->GetInternalIdent(), kPlayer, call.Integer(2, 0), loadout.c_str());
}

// Repeatedly moves a copy of the card to a position, to show how to deploy it.
void NUEStore::CombatDeployHint(const std::string& actionValue) {
  if (actionValue.empty()) return engine::log::Error("CombatDeployHint actionValue == IsNullOrEmpty");
  if (!CombatDeployBar::OnNUEAnimation) {
    return engine::log::Error("CombatDeployHint CombatDeployBar.OnNUEAnimation == null");
  }
  const StepCall call = ParseBattleCall(*this, actionValue);
  const int card = call.Integer();
  // One part alone or a negative card number turns the hint off. Even "0" does so, although 0 is a
  // valid card, because a second part is missing.
  if (call.parts.size() < 2 || card < 0) return CombatDeployBar::OnNUEAnimation(-1, engine::Vector3(0), false);
  // With exactly two parts the target is (-0.5, 0.1) and the text of the second part is not read.
  // "0|0.3|0.2" moves card 0 to (0.3, 0.2).
  const bool isUsual = call.parts.size() == 2;
  const engine::Vector3 to(isUsual ? -0.5f : call.Number(1), isUsual ? 0.1f : call.Number(2), 0);
  CombatDeployBar::OnNUEAnimation(card, to, true);
}

void NUEStore::CombatSetEnergy(float amount) {
  if (const auto knob = Battle()) Bridge::LibraryPlayerManagerSetEnergy(knob->GetInternalIdent(), kPlayer, amount);
}

// The amount is a multiplier for the rate, not a quantity of energy as in CombatSetEnergy.
void NUEStore::CombatSetEnergyRate(float amount) {
  const auto knob = Battle();
  if (knob) Bridge::LibraryPlayerManagerSetEnergyRateMultiplier(knob->GetInternalIdent(), kPlayer, amount);
}

// Goes out as an army command and not through the battle bridge, so it needs no running battle.
// The flag travels as 1 or 0.
void NUEStore::CombatStopAllArmies(bool onlyCombats) { SendCommand<Zindle::Army::StopAllArmies>(onlyCombats ? 1 : 0); }

// The rows for deploying, decks and hints pass the raw value, because those methods split it
// themselves.
StepTable BattleActions() {
  static const StepAction actions[] = {
      {"CombatPause", 1, 1, [](const StepCall& call) { call.store.CombatPause(call.Integer() != 0); }},
      {"CombatPausePlayer", 1, 1, [](const StepCall& call) { call.store.CombatPausePlayer(call.Integer()); }},
      {"CombatDeployUnit", 0, 4, [](const StepCall& call) { call.store.CombatDeployUnit(call.value); }},
      {"CombatReplaceDeck", 0, 3, [](const StepCall& call) { call.store.CombatReplaceDeck(call.value); }},
      {"CombatDeployHint", 0, 3, [](const StepCall& call) { call.store.CombatDeployHint(call.value); }},
      {"CombatSetEnergy", 1, 1, [](const StepCall& call) { call.store.CombatSetEnergy(call.Number()); }},
      {"CombatSetEnergyRate", 1, 1, [](const StepCall& call) { call.store.CombatSetEnergyRate(call.Number()); }},
      {"CombatStopAllArmies", 0, 0, [](const StepCall& call) { call.store.CombatStopAllArmies(false); }},
  };
  return actions;
}
