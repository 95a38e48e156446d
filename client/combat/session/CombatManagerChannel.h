#pragma once

#include "client/sdk/hub/ProdderMessage.h"
#include "engine/core/Json.h"

// Takes what a battle's server tells by itself to the simulation, for as long as this object lives; there is one. The
// connection logs what these handlers throw.
class CombatManagerChannel {
 public:
  CombatManagerChannel();
  ~CombatManagerChannel();
  CombatManagerChannel(const CombatManagerChannel&) = delete;
  CombatManagerChannel& operator=(const CombatManagerChannel&) = delete;
};
