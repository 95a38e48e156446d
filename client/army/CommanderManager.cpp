#include "client/army/CommanderManager.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/TellAll.h"

void CommanderManager::Connect() {
  const Json& found = Hub().LoginManager->LoginData()["commanders"];
  if (!found.IsList()) return Sync();
  OnFetchedCommanders({}, found);
  SetState(Hux::Zentro::SubSystemState::Connected);
}

void CommanderManager::Sync() {
  Hub().ApiEndPoint()->Get("/commanders/fetch", {{"api", 1}}, [this](const std::string& error, const Json& result) {
    OnFetchedCommanders(error, result);
    SetState(Hux::Zentro::SubSystemState::Connected);
  });
}

void CommanderManager::OnFetchedCommanders(const std::string& error, const Json& fetched) {
  if (!error.empty()) engine::log::Error("OnFetchedCommanders {}", error);
  engine::Guarded("the player's commanders",
                  [&] { commanders = engine::ReadRecord<CommanderList>(fetched, "commanders"); });
  engine::TellAll("a listener to commanders", OnCommandersChange);
}
