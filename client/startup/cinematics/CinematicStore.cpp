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
  SetState({.cinematicName = action.cinematicName});
}

}  // namespace WylApp
