#pragma once

#include <cstdint>
#include <string_view>

struct BuildingData;

// State of the home base's gate and of the towers beside it. Main thread.
struct LocalGateUtils {
  enum class State { Locked, Ready };
  enum class DefenseState { Undefended, Defended };
  enum class TurretState { Pristine, DamagedOrDestroyed, ReadyToRepair };
  enum class VillageState { Pristine, Damaged, ReadyToRepair };

  static State GetState(const BuildingData& building);
  static DefenseState GetDefenseState();  // defended: by a commander with health left
  static TurretState GetTurretState();
  static VillageState GetVillageState();  // state of the base itself
  static bool IsBroken();                 // whether the towers or the base itself are damaged

  // Towers in battles, by index from 0.
  static std::int32_t GetTurretID(std::int32_t turretIndex);          // -1: no such tower
  static std::string_view GetTurretPrefab(std::int32_t turretIndex);  // its template; empty: no such tower
};
