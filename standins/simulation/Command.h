#pragma once

#include <compare>
#include <cstdint>

namespace Simulation {

// A command for a battle. Within a frame, commands take effect sorted by these fields, because they may arrive in a
// different order on each machine. Duplicates are ignored.
struct Command {
  enum class Kind : std::int32_t {
    ReplacePlayer,  // `value` is the new CombatPlayerType
    Deploy,         // plays the card in `slot`
    DebugDeploy,    // deploys `unit` of level `value` for free
    SetEnergy,
    SetEnergyRate,  // `value` is a factor
    PausePlayer,    // `value` 1: the computer stops playing
    ReplaceCard,    // replaces the card in `slot` by `unit` of level `value`
    KillBuilding
  };

  std::int32_t frame = 0;  // 0 or less: the next frame
  std::int32_t player = 0;
  Kind kind = Kind::Deploy;
  std::int32_t slot = 0;
  std::int32_t x = 0, z = 0;  // in 1/65536 meter
  std::uint32_t unit = 0;     // the hash of its id
  std::int32_t value = 0;     // energy and its rate are in 1/65536

  auto operator<=>(const Command&) const = default;
  void Describe(auto& archive) { archive(frame, player, kind, slot, x, z, unit, value); }
};

}  // namespace Simulation
