#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "client/sdk/rewards/Buff.h"

struct BuildingConfig;

// What rules ask of a player: of the one of this device in the client, of whoever gives the command in the backend.
// What is decided by this, the command and its own time falls alike on both sides.
class PlayerFacts {
 public:
  struct Building {                // of the home base
    const BuildingConfig* config;  // never null
    std::int64_t ts;               // when its upgrade ends, in milliseconds; 0: none runs
    std::int32_t builderIndex;     // who upgrades it; -1: nobody knows
  };
  struct Purchases {
    std::int64_t last = 0;   // in seconds
    std::int32_t count = 0;  // on that day
  };

  virtual ~PlayerFacts() = default;
  virtual std::string_view Faction() const = 0;
  virtual std::int32_t Level() const = 0;
  virtual std::int32_t Timezone() const = 0;                    // in seconds east of UTC
  virtual std::int64_t CountOf(std::string_view id) const = 0;  // of a resource such as "hc", or an item
  virtual bool HasUnlocked(std::string_view unlockId) const = 0;
  virtual Purchases PurchasesOf(std::string_view group) const = 0;  // of things whose price rises during a day
  virtual const Hux::Zentro::BuffList& Buffs() const = 0;           // also those that have run out
  virtual const Hux::Zentro::BuffsDB& BuffCatalogue() const = 0;    // all that there are
  virtual std::span<const Building> Buildings() const = 0;          // good until it is asked again
};
