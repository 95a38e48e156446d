/*
 * Looks up how difficulties, recommendations and tags appear on the army screens, from a settings
 * asset edited as data. The lookups have fallbacks, so callers still get something to draw when an
 * entry is missing.
 */
#include "client/army/select/ArmySelectConfig.h"

#include "client/assets/Settings.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/CombatUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

REGISTER_CLASS(TagInfo, engine::NoBase);
REGISTER_CLASS(CombatInfoThreshold, engine::NoBase);
REGISTER_CLASS(ArmySelectConfig, engine::Asset);

const ArmySelectConfig* ArmySelectConfig::Instance() { return Settings::Find<ArmySelectConfig>(); }

const CombatInfoThreshold& ArmySelectConfig::GetCombatInfo(float ratio) const {
  const GlobalValues::ArmyPowerDifficulty* difficulty = WorldShared::CombatUtils::GetArmyPowerDifficulty(ratio);
  // CombatInfoFair is used both when the ratio has no difficulty and when no threshold carries its
  // id.
  for (const CombatInfoThreshold& info : CombatInfoThresholds) {
    if (difficulty && info.difficultyId == difficulty->Id) return info;
  }
  return CombatInfoFair;
}

const std::string& ArmySelectConfig::GetRecommenationSprite(ArmySelect::RecommendationType type) const {
  // Static, because the method returns a reference that must stay valid after the call.
  static const std::string none;
  // As an unsigned index, a negative type becomes a huge number and fails the range check below.
  const auto index = static_cast<std::size_t>(type);
  if (index < RecomendationTypeSpriteNames.size()) return RecomendationTypeSpriteNames[index];
  engine::log::Error("No RecomendationTypeSpriteName entry for RecomendationType: {}", engine::EnumName(type));
  return none;
}

const TagInfo* ArmySelectConfig::GetTagInfo(std::string_view tagId) {
  // A missing asset ends in the same log entry and null as an unknown tag.
  if (const ArmySelectConfig* config = Instance()) {
    if (const TagInfo* found = engine::Find(config->TagInfos, tagId, &TagInfo::TagId)) return found;
  }
  engine::log::Error("No tag info for tagId: {}", tagId);
  return nullptr;
}

engine::Color ArmySelectConfig::GetTagColor(std::string_view tagId) {
  const TagInfo* info = GetTagInfo(tagId);
  return info ? info->BackgroundColor : engine::Color{0.5f, 0.5f, 0.5f, 1};
}
