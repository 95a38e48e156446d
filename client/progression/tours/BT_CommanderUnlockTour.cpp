#include "client/progression/tours/BT_CommanderUnlockTour.h"

#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderListPopup.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/RegionManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;

static BT_CommanderUnlockTour commanderTour;

void BT_CommanderUnlockTour::Start(const std::string& commanderId) {
  commanderTour.CommanderId = commanderId;
  if (!RegionManager::Instance()) return commanderTour.OpenDetails();
  NoxPopup::CloseAllPopups();
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::None);
  Dispatcher::RegisterHandler(&commanderTour, &BT_CommanderUnlockTour::HandleCinematicEnded);
  WylApp::CinematicManager& films = WylApp::CinematicManager::Instance();
  films.Play(films.COMMANDER_UNLOCK_CINE, CommanderUnlockData{commanderId});
}

// It also ends where the player leaves his town.
void BT_CommanderUnlockTour::HandleCinematicEnded(const CommanderUnlockSequenceComplete&) {
  Dispatcher::UnregisterHandler(this, &BT_CommanderUnlockTour::HandleCinematicEnded);
  const RegionManager* region = RegionManager::Instance();
  if (!region || !region->StateReady) return;
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default);
  OpenDetails();
}

void BT_CommanderUnlockTour::OpenDetails() const {
  CommanderListPopup::InitInfo list;
  list.SetupCompleteCB = [id = CommanderId] { CommanderInfoWindow3::Open(id); };
  CommanderListPopup::Open(list);
}
