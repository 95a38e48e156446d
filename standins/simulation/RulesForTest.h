/*
 * Writes a small but complete set of rules to a temporary folder and prepares battles that use it,
 * so that tests go through the same reading and conversion as real rules. The constructor writes
 * the default files, and a test can replace one with Write before it calls Prepare. Prepare then
 * loads the folder and gives both sides the same setup. The files refer to each other by name, so
 * renaming a row means changing the rows, settings and loadouts that mention it.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "client/kernel/HashUtils.h"
#include "client/rules/data/CombatInstanceData.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/simulation/Battle.h"

namespace Simulation {

// Rules for tests of battles, in a folder like the client's: a base of one main building and two towers, and some
// units to attack it.
class RulesForTest {
 public:
  // The tables lie directly in the folder, where FilesOfTable looks first. The settings and
  // layouts go to the subfolder "combat".
  RulesForTest() {
    // Several rows exist for one special case of the conversion. "keg" has damage and leaves a
    // power, so "storm" becomes a separate burst, while "egg" leaves a living unit. "gun" can
    // attack but is never a target, because of NotTarget. "storm" targets Ground only, so it can
    // hit "spear", but neither "wasp" nor "tower".
    Write("EntityConfigs.json", R"({
      "main": {"Attributes": "Building.MainBuilding", "MaxHealth": 1000, "LogicRadius": 2, "DeathDuration": 1},
      "tower": {"Attributes": "Building.PrimaryDefensive", "MaxHealth": 500, "LogicRadius": 1, "DeathDuration": 1,
                "EnergyAwardedOnDeath": 2, "Children": "gun"},
      "gun": {"Attributes": "Building.NotTarget.Aim", "MaxHealth": 1, "Damage": 1, "FireRate": 1, "AttackRange": 6,
              "AttackConfig": "shot"},
      "spear": {"Attributes": "Unit.Ground", "TargetAttributes": "Ground.Building", "DeployCost": 2, "SquadSize": 3,
                "MaxHealth": 99.5, "Damage": 10, "FireRate": 1, "AttackRange": 1, "ChooseTargetRange": 5, "Speed": 3,
                "LogicRadius": 0.4, "DeployDelay": 1, "DeathDuration": 1, "AttackConfig": "stab"},
      "wasp": {"Attributes": "Unit.Air", "DeployCost": 3, "MaxHealth": 50, "ShieldHealth": 20, "Damage": 4,
               "FireRate": 1, "AttackRange": 3, "ChooseTargetRange": 5, "Speed": 6, "LogicRadius": 0.4,
               "AttackConfig": "shot"},
      "hive": {"Attributes": "Building", "DeployCost": 4, "MaxHealth": 200, "LogicRadius": 1, "Lifespan": 5,
               "SpawnConfig": "wasps"},
      "storm": {"Attributes": "SpecialPower", "TargetAttributes": "Ground", "DeployCost": 1, "Damage": 40,
                "AttackRange": 4},
      "rain": {"Attributes": "SpecialPower", "DeployCost": 1, "Lifespan": 5, "SpawnConfig": "drops"},
      "drops": {"Attributes": "SpecialPower", "Damage": 10, "AttackRange": 4, "Speed": 15, "AttackConfig": "hot"},
      "ballista": {"Attributes": "Building", "MaxHealth": 100, "Damage": 20, "FireRate": 3, "AttackRange": 20,
                   "AttackConfig": "launch"},
      "arrow": {"Attributes": "Projectile", "Speed": 15, "AttackConfig": "net"},
      "keg": {"Attributes": "Unit.Ground", "MaxHealth": 1, "Damage": 1, "Lifespan": 1, "SpawnOnDeath": "storm"},
      "egg": {"Attributes": "Unit.Ground", "DeployCost": 1, "MaxHealth": 1, "Lifespan": 1, "SpawnOnDeath": "wasp"},
      "hut": {"Attributes": "Building.Cover", "MaxHealth": 8, "LogicRadius": 1, "Capacity": 1, "DeathDuration": 1},
      "archer": {"Attributes": "Unit.Ground", "CoverAttributes": "Cover", "ActionRadius": 3, "DeployCost": 1,
                 "SquadSize": 2, "MaxHealth": 50, "Damage": 1, "FireRate": 1, "AttackRange": 6, "ChooseTargetRange": 8,
                 "Speed": 3, "LogicRadius": 0.4, "DeployDelay": 0.5, "AttackConfig": "shot"},
      "bull": {"Attributes": "Unit.Ground", "MaxHealth": 500, "Damage": 10, "FireRate": 2, "AttackRange": 1,
               "ChooseTargetRange": 12, "Speed": 3, "LogicRadius": 1, "AttackConfig": "horns"},
      "fox": {"Attributes": "Unit.Ground.Sneaky", "TargetAttributes": "Ground.Building", "MaxHealth": 50, "Damage": 1,
              "FireRate": 1, "AttackRange": 1, "ChooseTargetRange": 12, "Speed": 3, "LogicRadius": 0.4,
              "AttackConfig": "stab"},
      "piper": {"Attributes": "Unit.Ground", "MaxHealth": 50, "Damage": 1, "DeployDelay": 0.5, "SpawnOnBirth": "tune"},
      "tune": {"Attributes": "SpecialPower", "Damage": 1, "AttackRange": 4, "AttackConfig": "tune"},
      "gale": {"Attributes": "SpecialPower", "Damage": 8, "AttackRange": 4, "AttackConfig": "gale"}})");
    // "launch" makes "arrow" the missile of "ballista", and the effect "net" belongs to the
    // arrow's own attack. "horns" has a charge: 0.4 seconds before the hit are 12 frames, and its
    // damage factor is 3.
    Write("AttackConfigs.json", R"({
      "stab": {"PreFire": 0.2, "PreBurst": 0.1, "PostBurst": 0.1, "PostFire": 0.1},
      "shot": {"PreBurst": 0.2, "PostBurst": 0.1}, "launch": {"ProjectileEntityConfig": "arrow"},
      "horns": {"PreFire": 0.2, "PreChargeAttack": 0.4, "ChargeDamageMult": 3},
      "hot": {"PersistentEffectConfig": "fire"}, "net": {"PersistentEffectConfig": "net"},
      "tune": {"PersistentEffectConfig": "tune"}, "gale": {"PersistentEffectConfig": "gale"}})");
    // "wasps" gives "hive" a group of two every 60 frames. The offset of "drops" is 15 meters
    // behind, a distance that its speed of 15 covers in 30 frames.
    Write("SpawnConfigs.json", R"({
      "wasps": {"DelaySeconds": 2, "EntitySequence": "wasp", "SpawnCounts": "2"},
      "drops": {"EntitySequence": "drops", "SpawnCounts": "1", "Offset": "0,0,-15"},
      "tune": {"EntitySequence": "tune"}, "guard": {"DelaySeconds": 5, "EntitySequence": "spear", "Offset": "0,0,6"}})");
    // "fire" lasts 60 frames and takes 5 points of health per 30 frames. The flags must be names
    // of eEntityFlags without "kEF_", since others are dropped silently.
    Write("PersistentEffectConfigs.json", R"({
      "fire": {"Duration": 2, "Interval": 1, "Flags": "Burning", "Damage": 5},
      "net": {"Duration": 1, "Flags": "Slowed", "MoveSpeedModifier": 0.5, "WeaponSpeedModifier": 0.5},
      "tune": {"Duration": 2, "Flags": "Converted"}, "gale": {"Duration": 0.5, "Flags": "ForcedMove.Marked"}})");
    // One of the two attributes is enough for "towers", so "main" and "tower" score stars, but
    // "hive" and "gun" don't.
    Write("ObjectFilterConfigs.json", R"({
      "towers": {"HasAttributesAny": "MainBuilding.PrimaryDefensive"}, "air": {"HasAttributes": "Unit.Air"}})");
    // The phases last 30, 600, 300 and 150 frames. With the rate of 0.5 in the settings, the
    // factors 1, 2 and 3 yield 0.5, 1 and 1.5 units of energy per second.
    Write("CombatStateConfig.json", R"({
      "default": {"PreviewSeconds": 1, "Combat1Seconds": 20, "Combat1EnergyMult": 1, "Combat2Seconds": 10,
                  "Combat2EnergyMult": 2, "OvertimeSeconds": 5, "OvertimeEnergyMult": 3, "UnitHealthPerLevel": 0.1,
                  "UnitShieldHealthPerLevel": 0.5, "UnitDamagePerLevel": 0.1}})");
    // The star filter must be a key of ObjectFilterConfigs, or no building scores a star.
    Write("combat/config.json", R"({"EnergyMaxLevel": 10, "EnergyInitialLevel": 5, "EnergyInitialRate": 0.5,
                                    "FormationDistance": 1, "DeathRewardsStarsObjectFilter": "towers"})");
    // "full" ends up with three objects: its two towers first, then the main building that it
    // inherits from "base".
    Write("combat/commander_layouts.json", R"({
      "base": {"Objects": [{"EntityID": "main", "PersistentId": 100, "PosX": -20, "PosZ": 0}]},
      "full": {"Extends": "base", "Objects": [{"EntityID": "tower", "PersistentId": 101, "PosX": -10, "PosZ": -5},
                                              {"EntityID": "tower", "PersistentId": 102, "PosX": -10, "PosZ": 5}]}})");
  }

  // Replaces the whole file if it exists. Rules::Read notices a change by size and time of
  // modification, so rules that were loaded earlier stay as they were until they are read again.
  void Write(const std::string& file, const std::string& text) const {
    const std::filesystem::path path = Path() / file;
    std::filesystem::create_directories(path.parent_path());
    // The temporary stream closes at the end of this statement, so the text is written out before
    // anything reads the file.
    std::ofstream(path) << text;
  }
  std::filesystem::path Path() const { return folder_.Path(); }

  // Sets up a battle between two players, both with this loadout and a full base.
  void Prepare(Battle& battle, std::string_view loadout = "spear|1,wasp|1,hive|1,storm|1,egg|1",
               CombatPlayerType type = CombatPlayerType::PLAYER_TYPE_HUMAN) const {
    // Comes first, as the loadout and the layout below are names from these rules.
    battle.LoadRules(Path());
    // A fixed seed makes random choices repeat from run to run.
    battle.SetRandomSeed(7);
    for (const int side : {0, 1}) battle.AddPlayer(static_cast<int>(type), side);
    for (const int side : {0, 1}) {
      battle.InitLoadout(side, 4, loadout, /*isShuffled=*/false);
      // "full" is the layout written by the constructor, so a test that replaces the layouts has
      // to keep this key.
      battle.SetCommander(side, "full", "", 1, 0);
    }
  }

 private:
  // Initialized before the body of the constructor runs, which already needs its path to write the
  // files.
  const engine::TemporaryFolder folder_;
};

}  // namespace Simulation
