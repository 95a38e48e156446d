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
  CinematicManager& cinematics = CinematicManager::Instance();
  cinematics.cinematicData = {};
  if (cinematics.unfinishedCinematic == action.cinematicName) cinematics.unfinishedCinematic.clear();
  SetState({.cinematicName = action.cinematicName});
}

}  // namespace WylApp
