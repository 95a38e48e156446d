#pragma once

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/UserManager.h"
#include "client/session/LocalPlayerUtils.h"

// For tests: clears the local player's faction, which the client remembers beyond the session, so that the next test
// starts without one.
inline void ForgetPlayer() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  const auto* player = hub && hub->LoginManager ? hub->LoginManager->LocalUser() : nullptr;
  if (!player) return;
  hub->UserManager->GetUser(engine::Json::Table({{"uid", player->Id.Value()}}))->Faction.clear();
  LocalPlayerUtils::Faction();
}
