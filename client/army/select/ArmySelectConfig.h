#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "engine/assets/Asset.h"
#include "engine/core/Class.h"
#include "engine/core/Math.h"
#include "engine/render/Shader.h"

// How a tag of units and commanders looks.
struct TagInfo {
  std::string TagId;
  engine::Color BackgroundColor;
  bool showInArmySelect = true;

  static void describe(auto& type) {
    Fields<&TagInfo::TagId, &TagInfo::BackgroundColor, &TagInfo::showInArmySelect>(type);
  }
};

// Texts and colors for the difficulty of a fight.
struct CombatInfoThreshold {
  std::string difficultyId;  // id in ArmyPowerDifficulties
  std::string locKey;        // text key for the continent
  std::string aveLocKey;     // text key for AvE
  engine::Color bgColor, textColor;

  static void describe(auto& type) {
    Fields<&CombatInfoThreshold::difficultyId, &CombatInfoThreshold::locKey, &CombatInfoThreshold::aveLocKey,
           &CombatInfoThreshold::bgColor, &CombatInfoThreshold::textColor>(type);
  }
};

// The settings of the screens on which armies are chosen.
class ArmySelectConfig : public engine::Asset {
 public:
  using Shader = engine::Held<engine::Shader>;

  std::string CommanderGridToggleButtonSprite, CommanderPortraitToggleButtonSprite;
  std::string TargetStatsToggleButtonSprite, TargetPortraitToggleButtonSprite;
  std::string TargetLootToggleButtonSprite, TargetRewardsToggleButtonSprite;  // no screen shows them
  int UnitGridHorizontalSpacing = 0, UnitGridVerticalSpacing = 0;
  int StatsGridHorizontalSpacing = 0, StatsGridVerticalSpacing = 0, StatsGridCardsPerRow = 1, StatsGridMinRows = 0;
  int CommanderGridHorizontalSpacing = 0, CommanderGridVerticalSpacing = 0;
  int CommanderGridCardsPerRow = 1, CommanderGridMinRows = 0;
  Shader CommanderIconDefaultShader, CommanderIconMaskedShader, CommanderIconDisabledShader;
  std::string NoCommanderPortraitTexturePath;
  std::vector<std::string> RecomendationTypeSpriteNames;  // by ArmySelect::RecommendationType
  // The power meter reaches its left end when own power / enemy power is `PowerMeterLeftClampRatio`, and its right end
  // when it is 1 - `PowerMeterRightClampRatio`. At least `PowerMeterMinFill` of the meter is filled.
  float PowerMeterRightClampRatio = 0.5f, PowerMeterLeftClampRatio = 2, PowerMeterMinFill = 0;
  std::vector<CombatInfoThreshold> CombatInfoThresholds;
  CombatInfoThreshold CombatInfoFair, CombatInfoGateUndefended, CombatInfoRallyBattle;
  std::vector<TagInfo> TagInfos;

  static const ArmySelectConfig* Instance();                    // null if its file is missing
  const CombatInfoThreshold& GetCombatInfo(float ratio) const;  // `ratio`: own power divided by the enemy's
  const std::string& GetRecommenationSprite(ArmySelect::RecommendationType type) const;  // or empty, which is logged
  static const TagInfo* GetTagInfo(std::string_view tagId);  // null if there is none, which is logged
  static engine::Color GetTagColor(std::string_view tagId);  // gray if there is none

  static void describe(auto& type) {
    Fields<&ArmySelectConfig::CommanderGridToggleButtonSprite, &ArmySelectConfig::CommanderPortraitToggleButtonSprite,
           &ArmySelectConfig::TargetStatsToggleButtonSprite, &ArmySelectConfig::TargetPortraitToggleButtonSprite,
           &ArmySelectConfig::TargetLootToggleButtonSprite, &ArmySelectConfig::TargetRewardsToggleButtonSprite,
           &ArmySelectConfig::UnitGridHorizontalSpacing, &ArmySelectConfig::UnitGridVerticalSpacing,
           &ArmySelectConfig::StatsGridHorizontalSpacing, &ArmySelectConfig::StatsGridVerticalSpacing,
           &ArmySelectConfig::StatsGridCardsPerRow, &ArmySelectConfig::StatsGridMinRows,
           &ArmySelectConfig::CommanderGridHorizontalSpacing, &ArmySelectConfig::CommanderGridVerticalSpacing,
           &ArmySelectConfig::CommanderGridCardsPerRow, &ArmySelectConfig::CommanderGridMinRows,
           &ArmySelectConfig::CommanderIconDefaultShader, &ArmySelectConfig::CommanderIconMaskedShader,
           &ArmySelectConfig::CommanderIconDisabledShader, &ArmySelectConfig::NoCommanderPortraitTexturePath,
           &ArmySelectConfig::RecomendationTypeSpriteNames, &ArmySelectConfig::PowerMeterRightClampRatio,
           &ArmySelectConfig::PowerMeterLeftClampRatio, &ArmySelectConfig::PowerMeterMinFill,
           &ArmySelectConfig::CombatInfoThresholds, &ArmySelectConfig::CombatInfoFair,
           &ArmySelectConfig::CombatInfoGateUndefended, &ArmySelectConfig::CombatInfoRallyBattle,
           &ArmySelectConfig::TagInfos>(type);
  }
};
