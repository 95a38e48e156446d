/*
 * Hands out the stored continent context, or null if no manager is found, and on connecting reads
 * CID from the login data before reporting Connected.
 */
#include "client/world/WorldManager.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"

std::shared_ptr<ClientContinentContext> WorldManager::PrimaryContinentContext() {
  const auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  return world ? world->context_ : nullptr;
}

void WorldManager::Connect() {
  CID = Hux::Dot::String("cid", Hub().LoginManager->LoginData());
  SetState(Hux::Zentro::SubSystemState::Connected);
}
