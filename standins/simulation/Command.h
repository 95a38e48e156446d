#pragma once

#include <compare>
#include <cstdint>

namespace Simulation {

// A command for a battle. Within a frame, commands take effect in the order of these fields: the order in which they
// arrive differs from machine to machine. Duplicates are ignored.
struct Command {
  enum class Kind : std::int32_t {
    ReplacePlayer,  // `value` is the new CombatPlayerType
    Deploy,         // the card in `slot`
    DebugDeploy,    // `unit` of level `value`, free of charge
    SetEnergy,
    SetEnergyRate,  // `value` is a factor
    PausePlayer,    // 1: the computer stops playing
    ReplaceCard,    // in `slot`, by `unit` of level `value`
    KillBuilding
  };

  std::int32_t frame = 0;  // 0 or less: the next one
  std::int32_t player = 0;
  Kind kind = Kind::Deploy;
  std::int32_t slot = 0;
  std::int32_t x = 0, z = 0;  // in 1/65536 meter
  std::uint32_t unit = 0;     // the hash of its id
  std::int32_t value = 0;     // energy and its rate in 1/65536

  auto operator<=>(const Command&) const = default;
  void Describe(auto& archive) { archive(frame, player, kind, slot, x, z, unit, value); }
};

}  // namespace Simulation
