#pragma once

#include <memory>

#include "client/sdk/hub/ManagerShell.h"

class ClientContinentContext;

// Asks the world server for the map, and sends it what the player does there.
class WorldManager : public Hux::Zentro::UpdatableShell {
 public:
  // The continent that the player is on; null until it is known.
  static std::shared_ptr<ClientContinentContext> PrimaryContinentContext() { return nullptr; }
};
