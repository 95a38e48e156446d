/*
 * Reads the single settings file of battles into one record. Init creates an instance, whose
 * LoadConfig fills Data before the instance is published, and readers then get it through a const
 * pointer. A new login reads the file into a new instance and leaves earlier ones as they were.
 * The describe functions tie the members to the keys of the file, so the structs and the file must
 * change together.
 */
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ConfigManager.h"
#include "client/rules/data/Table.h"
#include "engine/core/Class.h"
#include "engine/core/Math.h"

namespace config {

// How battles are played and how they look. Times are in seconds.
class CombatConfigManager : public ConfigManagerOf<CombatConfigManager> {
 public:
  // Appended to the root folder's path without a separator, so it must start with a slash. It
  // names a single file, so an error in that file makes the whole load fail.
  static constexpr std::string_view url = "/combat/config.json";

  struct LightingData {
    engine::Vector3 Position;
    engine::Vector3 Rotation;

    static void describe(auto& type) { Fields<&LightingData::Position, &LightingData::Rotation>(type); }
  };

  struct DamageModifierData {
    std::string Attacker;
    std::string Target;
    float Modifier = 0;

    static void describe(auto& type) {
      Fields<&DamageModifierData::Attacker, &DamageModifierData::Target, &DamageModifierData::Modifier>(type);
    }
  };

  // Members that the file omits keep the values given here. A file that sets only EnergyMaxLevel
  // to 10 leaves EnergyInitialLevel at 0, so readers cannot tell an omitted number from a 0 in the
  // file.
  struct ConfigData {
    LightingData Lighting;
    // A list, not a table: nothing here rejects a second entry for the same Attacker and Target.
    std::vector<DamageModifierData> DamageModifierMap;
    // ---- Energy
    bool EnableEnergyInCombat = false;
    float EnergyMaxLevel = 0;
    float EnergyInitialLevel = 0;
    float EnergyInitialRate = 0;
    float EnergyOvertimeMult = 0;
    // ---- Deploying
    float SinglePlayerDeployDelaySeconds = 0;
    float MultiPlayerDeployDelaySeconds = 0;
    float MinWeaponRangeForDeployVisual = 0;
    bool ShowCoverIndicatorDuringDragOnly = false;
    bool RandomizeDeployLoadout = false;
    bool BattleLineEnemyVisible = false;
    int DeployLoadoutHandSize = 0;
    float DeployButtonInitialDelay = 0;
    std::string DeployButtonReadySFX;
    float DeployButtonReadyFlashDuration = 0;
    bool DeployBarEdgeLayout = false;
    float DeployPreemptAllowance = 0;
    float DeployPreEnergyAllowance = 0;
    float DeployDragOffset = 0;
    float DeploySnapSize = 0;
    float FormationDistance = 0;
    float CoverEnterTime = 0;
    float SocialFeaturedBattleMinStartTime = 0;
    float DynamicOccupyRadiusMultiplier = 0;
    // Not a percentage despite its name: 0.05 of a screen 1000 pixels wide makes a strip of 50
    // pixels.
    float AutoPanScreenPercent = 0;  // fraction of the screen that counts as its edge
    float AutoPanSpeed = 0;
    // ---- Damage and health
    float DamageFlashDuration = 0;
    float DeathSinkSpeed = 0;
    float BaseVisualHealth = 0;
    float TowerVisualHealth = 0;
    float HealthFlashTimeout = 0;
    bool EnableOutpostUnitGlaze = false;
    bool BibsEnabled = false;
    std::vector<int> LevelMapping;
    float SinkOnDeathDelay = 0;
    std::string DeathRewardsStarsObjectFilter;
    // ---- Names of entities
    std::vector<std::string> ApplySinkOnDeath;
    // Loading does not compare this list with its neighbours, so a name may stand in more than one
    // of them.
    std::vector<std::string> ApplyRotatingSinkOnDeath;
    std::vector<std::string> NotApplySinkOnDeath;
    std::vector<std::string> MarkedIndicatorTargets;
    Table<std::string> RubbleMapping;  // templates of the rubble that destroyed entities leave behind, by entity id
    Table<std::vector<std::string>> FactionEmotes;

    // A new member must be added here as well, or it stays at its initial value. The key in the
    // file is the member's own name, so renaming a member also changes the file's format.
    static void describe(auto& type) {
      Fields<&ConfigData::Lighting, &ConfigData::DamageModifierMap, &ConfigData::EnableEnergyInCombat,
             &ConfigData::EnergyMaxLevel, &ConfigData::EnergyInitialLevel, &ConfigData::EnergyInitialRate,
             &ConfigData::EnergyOvertimeMult, &ConfigData::SinglePlayerDeployDelaySeconds,
             &ConfigData::MultiPlayerDeployDelaySeconds, &ConfigData::MinWeaponRangeForDeployVisual,
             &ConfigData::ShowCoverIndicatorDuringDragOnly, &ConfigData::RandomizeDeployLoadout,
             &ConfigData::BattleLineEnemyVisible, &ConfigData::DeployLoadoutHandSize,
             &ConfigData::DeployButtonInitialDelay, &ConfigData::DeployButtonReadySFX,
             &ConfigData::DeployButtonReadyFlashDuration, &ConfigData::DeployBarEdgeLayout,
             &ConfigData::DeployPreemptAllowance, &ConfigData::DeployPreEnergyAllowance, &ConfigData::DeployDragOffset,
             &ConfigData::DeploySnapSize, &ConfigData::FormationDistance, &ConfigData::CoverEnterTime,
             &ConfigData::SocialFeaturedBattleMinStartTime, &ConfigData::DynamicOccupyRadiusMultiplier,
             &ConfigData::AutoPanScreenPercent, &ConfigData::AutoPanSpeed, &ConfigData::DamageFlashDuration,
             &ConfigData::DeathSinkSpeed, &ConfigData::BaseVisualHealth, &ConfigData::TowerVisualHealth,
             &ConfigData::HealthFlashTimeout, &ConfigData::EnableOutpostUnitGlaze, &ConfigData::BibsEnabled,
             &ConfigData::LevelMapping, &ConfigData::SinkOnDeathDelay, &ConfigData::DeathRewardsStarsObjectFilter,
             &ConfigData::ApplySinkOnDeath, &ConfigData::ApplyRotatingSinkOnDeath, &ConfigData::NotApplySinkOnDeath,
             &ConfigData::MarkedIndicatorTargets, &ConfigData::RubbleMapping, &ConfigData::FactionEmotes>(type);
    }
  };

  std::optional<ConfigData> Data;  // absent if the file could not be read

 protected:
  // If ReadRecord throws, Data stays empty, because this instance never held older settings, and
  // Load logs the error.
  void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) override {
    Data = engine::ReadRecord<ConfigData>(config, filePath.native());
  }
};

}  // namespace config
