#include "client/combat/session/DebugManager.h"

#include "client/combat/sim/SimulacrumDepot.h"
#include "engine/input/Input.h"

namespace WylGameplay {

void DebugManager::updatePause() {
  const auto* depot = WylCombatSim::SimulacrumDepot::GetInstance();
  if (!depot || !depot->GetCurrentKnob()) return;
  WylCombatSim::SimContextKnob& knob = *depot->GetCurrentKnob();
  if (engine::input::WentUp(engine::Key::Period) && knob.IsGamePaused()) knob.PauseGame(false);
  if (engine::input::WentUp(engine::Key::P)) knob.PauseGame(!knob.IsGamePaused());
}

}  // namespace WylGameplay
