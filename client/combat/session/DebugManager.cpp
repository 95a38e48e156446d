/*
 * Changes the pause state when a key is released; period is handled before P, so releasing both
 * while paused leaves the game paused.
 */
#include "client/combat/session/DebugManager.h"

#include "client/session/TimeUtils.h"
#include "engine/input/Input.h"

namespace WylGameplay {

void DebugManager::updatePause() {
  if (engine::input::WentUp(engine::Key::Period) && TimeUtils::IsPaused()) TimeUtils::Pause(false);
  if (engine::input::WentUp(engine::Key::P)) TimeUtils::Pause(!TimeUtils::IsPaused());
}

}  // namespace WylGameplay
