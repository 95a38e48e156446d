/*
 * Clears startup's splash screens when the game leaves this mode, and stops the startup movie
 * unless the player goes on to choose a faction.
 */
#include "client/modes/NoneMode.h"

#include "client/modes/GameModeCog.h"
#include "client/startup/MovieCog.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/view/Dispatcher.h"

namespace WylGameplay {

engine::Routine NoneMode::OnTransitioningOut(TransitionStatePtr state) {
  if (state->ToModeName != GameModeCog::MODE_NUE_CHOOSE_FACTION) WylApp::MovieCog::GetInstance()->Stop();
  ReactiveViewLayer::Dispatcher::Dispatch(WylApp::ProgressHideSplashScreensAction());
  co_return;
}

}  // namespace WylGameplay
