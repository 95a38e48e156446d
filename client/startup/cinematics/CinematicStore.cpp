#include "client/startup/cinematics/CinematicStore.h"

#include "client/startup/cinematics/CinematicManager.h"

namespace WylApp {

CinematicStore::CinematicStore() {
  RegisterHandler(&CinematicStore::OnStarted);
  RegisterHandler(&CinematicStore::OnEnded);
  RegisterHandler(&CinematicStore::OnSkip);
  RegisterHandler(&CinematicStore::OnReset);
}

void CinematicStore::OnEnded(const CinematicEnded& action) {
  CinematicManager& films = CinematicManager::Instance();
  films.cinematicData = {};
  if (films.underWay == action.cinematicName) films.underWay.clear();
  SetState({action.cinematicName, false, false});
}

// The button goes a moment after the film: who touches it then leaves what is known of the end as it is.
void CinematicStore::OnSkip(const SkipCinematic&) {
  if (IsPlaying()) SetState({"", false, true});
}

}  // namespace WylApp
