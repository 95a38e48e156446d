/*
 * Registers the store's OnStarted, OnEnded and OnSkip handlers when it is constructed.
 */
#include "client/startup/CinematicStore.h"

namespace WylApp {

CinematicStore::CinematicStore() {
  RegisterHandler(&CinematicStore::OnStarted);
  RegisterHandler(&CinematicStore::OnEnded);
  RegisterHandler(&CinematicStore::OnSkip);
}

}  // namespace WylApp
