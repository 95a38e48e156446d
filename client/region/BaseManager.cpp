#include "client/region/BaseManager.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

void BaseManager::Connect() {
  const Json& found = Hub().LoginManager->LoginData()["bases"];
  if (!found.IsList()) return Sync();
  OnFetchedBases({}, found);
  SetState(Hux::Zentro::SubSystemState::Connected);
}

void BaseManager::Sync() {
  Hub().ApiEndPoint()->Get("/bases/fetch", {{"api", 1}}, [this](const std::string& error, const Json& result) {
    OnFetchedBases(error, result);
    SetState(Hux::Zentro::SubSystemState::Connected);
  });
}

void BaseManager::OnFetchedBases(const std::string& error, const Json& fetchedBases) {
  if (!error.empty()) engine::log::Error("OnFetchedBases {}", error);
  engine::Guarded("the player's bases", [&] { bases = engine::ReadRecord<BaseList>(fetchedBases, "bases"); });
}
