#pragma once

#include <cstdint>
#include <string_view>

struct BuildingData;

// How the gate of the player's home base is, and the towers beside it. Main thread.
struct LocalGateUtils {
  enum class State { Locked, Ready };
  enum class DefenseState { Undefended, Defended };
  enum class TurretState { Pristine, DamagedOrDestroyed, ReadyToRepair };
  enum class VillageState { Pristine, Damaged, ReadyToRepair };

  static State GetState(const BuildingData& building);
  static DefenseState GetDefenseState();  // by a commander who can fight
  static TurretState GetTurretState();
  static VillageState GetVillageState();  // of the base itself
  static bool IsBroken();                 // one of the two

  // The towers in battles, from 0 on.
  static std::int32_t GetTurretID(std::int32_t turretIndex);           // -1: there are fewer
  static std::string_view GetTurretPicture(std::int32_t turretIndex);  // a sprite; likewise empty
};
