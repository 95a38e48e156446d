#pragma once

#include <memory>

#include "client/rules/world/ContinentContext.h"

// What the client knows of a continent.
class ClientContinentContext : public WorldShared::ContinentContext {
 public:
  virtual std::shared_ptr<WorldShared::EntityData> GetHomeBaseEntity() = 0;  // the player's; null before it was seen
};
