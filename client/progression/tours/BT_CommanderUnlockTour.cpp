#include "client/progression/tours/BT_CommanderUnlockTour.h"

#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderListPopup.h"

void BT_CommanderUnlockTour::Start(const std::string& commanderId) {
  CommanderListPopup::InitInfo list;
  list.SetupCompleteCB = [commanderId] { CommanderInfoWindow3::Open(commanderId); };
  CommanderListPopup::Open(list);
}
