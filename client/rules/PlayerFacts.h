#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "client/sdk/rewards/Buff.h"

struct BuildingConfig;

// What rules need to know about a player: in the client the local player, in the backend the sender of a command. Rules
// that depend only on this, the command and its time reach the same decision on both sides.
class PlayerFacts {
 public:
  struct Building {                // of the home base
    const BuildingConfig* config;  // never null
    std::int64_t ts;               // end of its upgrade in milliseconds; 0: no upgrade is running
    std::int32_t builderIndex;     // the builder who upgrades it; -1: unknown
  };
  struct Purchases {
    std::int64_t last = 0;   // time of the last purchase, in seconds
    std::int32_t count = 0;  // purchases on the day of `last`
  };

  virtual ~PlayerFacts() = default;
  virtual std::string_view Faction() const = 0;
  virtual std::int32_t Level() const = 0;
  virtual std::int32_t Timezone() const = 0;                    // in seconds east of UTC
  virtual std::int64_t CountOf(std::string_view id) const = 0;  // of a resource such as "hc", or an item
  virtual bool HasUnlocked(std::string_view unlockId) const = 0;
  virtual Purchases PurchasesOf(std::string_view group) const = 0;  // `group`: goods that share one rising price
  virtual const Hux::Zentro::BuffList& Buffs() const = 0;           // includes expired ones
  virtual const Hux::Zentro::BuffsDB& BuffCatalog() const = 0;      // all buffs of the game
  virtual std::span<const Building> Buildings() const = 0;          // valid until the next call
};
