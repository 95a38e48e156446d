#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/rules/ConfigManager.h"
#include "client/rules/data/Table.h"
#include "engine/core/Class.h"
#include "engine/core/Math.h"

namespace config {

// How battles are played and how they look. Times are in seconds.
class CombatConfigManager : public ConfigManagerOf<CombatConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/config.json";

  struct LightingData {
    engine::Vector3 Position;
    engine::Vector3 Rotation;

    static void describe(auto& type) {
      type.field("Position", &LightingData::Position);
      type.field("Rotation", &LightingData::Rotation);
    }
  };

  struct DamageModifierData {
    std::string Attacker;
    std::string Target;
    float Modifier = 0;

    static void describe(auto& type) {
      type.field("Attacker", &DamageModifierData::Attacker);
      type.field("Target", &DamageModifierData::Target);
      type.field("Modifier", &DamageModifierData::Modifier);
    }
  };

  struct ConfigData {
    LightingData Lighting;
    std::vector<DamageModifierData> DamageModifierMap;
    // Energy.
    bool EnableEnergyInCombat = false;
    float EnergyMaxLevel = 0;
    float EnergyInitialLevel = 0;
    float EnergyInitialRate = 0;
    float EnergyOvertimeMult = 0;
    // Deploying.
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
    float AutoPanScreenPercent = 0;  // near the edge
    float AutoPanSpeed = 0;
    // Damage and health.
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
    // Names of entities.
    std::vector<std::string> ApplySinkOnDeath;
    std::vector<std::string> ApplyRotatingSinkOnDeath;
    std::vector<std::string> NotApplySinkOnDeath;
    std::vector<std::string> MarkedIndicatorTargets;
    Table<std::string> RubbleMapping;  // what is left behind
    Table<std::vector<std::string>> FactionEmotes;

    static void describe(auto& type) {
      type.field("Lighting", &ConfigData::Lighting);
      type.field("DamageModifierMap", &ConfigData::DamageModifierMap);
      type.field("EnableEnergyInCombat", &ConfigData::EnableEnergyInCombat);
      type.field("EnergyMaxLevel", &ConfigData::EnergyMaxLevel);
      type.field("EnergyInitialLevel", &ConfigData::EnergyInitialLevel);
      type.field("EnergyInitialRate", &ConfigData::EnergyInitialRate);
      type.field("EnergyOvertimeMult", &ConfigData::EnergyOvertimeMult);
      type.field("SinglePlayerDeployDelaySeconds", &ConfigData::SinglePlayerDeployDelaySeconds);
      type.field("MultiPlayerDeployDelaySeconds", &ConfigData::MultiPlayerDeployDelaySeconds);
      type.field("MinWeaponRangeForDeployVisual", &ConfigData::MinWeaponRangeForDeployVisual);
      type.field("ShowCoverIndicatorDuringDragOnly", &ConfigData::ShowCoverIndicatorDuringDragOnly);
      type.field("RandomizeDeployLoadout", &ConfigData::RandomizeDeployLoadout);
      type.field("BattleLineEnemyVisible", &ConfigData::BattleLineEnemyVisible);
      type.field("DeployLoadoutHandSize", &ConfigData::DeployLoadoutHandSize);
      type.field("DeployButtonInitialDelay", &ConfigData::DeployButtonInitialDelay);
      type.field("DeployButtonReadySFX", &ConfigData::DeployButtonReadySFX);
      type.field("DeployButtonReadyFlashDuration", &ConfigData::DeployButtonReadyFlashDuration);
      type.field("DeployBarEdgeLayout", &ConfigData::DeployBarEdgeLayout);
      type.field("DeployPreemptAllowance", &ConfigData::DeployPreemptAllowance);
      type.field("DeployPreEnergyAllowance", &ConfigData::DeployPreEnergyAllowance);
      type.field("DeployDragOffset", &ConfigData::DeployDragOffset);
      type.field("DeploySnapSize", &ConfigData::DeploySnapSize);
      type.field("FormationDistance", &ConfigData::FormationDistance);
      type.field("CoverEnterTime", &ConfigData::CoverEnterTime);
      type.field("SocialFeaturedBattleMinStartTime", &ConfigData::SocialFeaturedBattleMinStartTime);
      type.field("DynamicOccupyRadiusMultiplier", &ConfigData::DynamicOccupyRadiusMultiplier);
      type.field("AutoPanScreenPercent", &ConfigData::AutoPanScreenPercent);
      type.field("AutoPanSpeed", &ConfigData::AutoPanSpeed);
      type.field("DamageFlashDuration", &ConfigData::DamageFlashDuration);
      type.field("DeathSinkSpeed", &ConfigData::DeathSinkSpeed);
      type.field("BaseVisualHealth", &ConfigData::BaseVisualHealth);
      type.field("TowerVisualHealth", &ConfigData::TowerVisualHealth);
      type.field("HealthFlashTimeout", &ConfigData::HealthFlashTimeout);
      type.field("EnableOutpostUnitGlaze", &ConfigData::EnableOutpostUnitGlaze);
      type.field("BibsEnabled", &ConfigData::BibsEnabled);
      type.field("LevelMapping", &ConfigData::LevelMapping);
      type.field("SinkOnDeathDelay", &ConfigData::SinkOnDeathDelay);
      type.field("DeathRewardsStarsObjectFilter", &ConfigData::DeathRewardsStarsObjectFilter);
      type.field("ApplySinkOnDeath", &ConfigData::ApplySinkOnDeath);
      type.field("ApplyRotatingSinkOnDeath", &ConfigData::ApplyRotatingSinkOnDeath);
      type.field("NotApplySinkOnDeath", &ConfigData::NotApplySinkOnDeath);
      type.field("MarkedIndicatorTargets", &ConfigData::MarkedIndicatorTargets);
      type.field("RubbleMapping", &ConfigData::RubbleMapping);
      type.field("FactionEmotes", &ConfigData::FactionEmotes);
    }
  };

  std::optional<ConfigData> Data;  // none when the file could not be read

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) override {
    Data = engine::ReadRecord<ConfigData>(config, filePath.native());
  }
};

}  // namespace config
