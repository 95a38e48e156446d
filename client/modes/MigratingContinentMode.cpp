/*
 * Prepares the shared continent while the mode runs. Entering starts the worker, Update advances
 * it once per frame and requests the world map when it reports that it is done, and leaving stops
 * it before alliances and chat are refreshed.
 */
#include "client/modes/MigratingContinentMode.h"

#include "client/modes/GameModeCog.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"

namespace WylGameplay {

engine::Routine MigratingContinentMode::OnTransitioningIn(TransitionStatePtr) {
  prepareContinentWorker.Enter();
  co_await engine::NextFrame();
}

MigratingContinentMode::Result MigratingContinentMode::Update(float) {
  if (prepareContinentWorker.UpdateUntilDone()) GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD);
  return Result::Continue;
}

// The new continent has other players and alliances, so alliance and chat must be refreshed.
engine::Routine MigratingContinentMode::OnTransitioningOut(TransitionStatePtr) {
  prepareContinentWorker.Exit();
  Hux::Zentro::Hub& hub = *Hux::Zentro::Hub::Instance();
  // The empty callback ignores the result: leaving the mode does not wait for the new alliance
  // data.
  hub.AlliancesManager->Refresh([](const std::string&, const auto&) {});
  hub.ChatManager->Reconnect();
  co_await engine::NextFrame();
}

}  // namespace WylGameplay
