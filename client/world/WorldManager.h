#pragma once

#include <memory>
#include <string>

#include "client/sdk/hub/ManagerShell.h"
#include "client/world/data/ClientContinentContext.h"

// Asks the world server for the map, and sends it what the player does there.
class WorldManager : public Hux::Zentro::UpdatableShell {
 public:
  std::string CID;  // the player's continent

  // The same, once its map is there; null until then.
  static std::shared_ptr<ClientContinentContext> PrimaryContinentContext();
  void SetPrimaryContinentContext(std::shared_ptr<ClientContinentContext> context) { context_ = std::move(context); }

  void Connect() override;

 private:
  std::shared_ptr<ClientContinentContext> context_;
};
