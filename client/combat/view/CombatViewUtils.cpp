#include "client/combat/view/CombatViewUtils.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/CombatUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/text/Localizer.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"

using Hux::Localizer;

float CombatViewUtils::GetRawValueForLevel(float baseValue, std::int32_t level, float factor) {
  std::int32_t steps = std::max(level, 0);
  const auto* config = config::CombatConfigManager::Instance();
  if (config && config->Data && steps < std::ssize(config->Data->LevelMapping)) {
    steps = config->Data->LevelMapping[static_cast<std::size_t>(steps)] - 1;
  }
  return baseValue * std::pow(1 + factor, static_cast<float>(steps));
}

std::int32_t CombatViewUtils::GetValueForLevel(float baseValue, std::int32_t level, float factor) {
  return engine::Saturate<std::int32_t>(double{std::ceil(GetRawValueForLevel(baseValue, level, factor))});
}

std::int32_t CombatViewUtils::GetHealthForLevel(std::int32_t baseValue, std::int32_t level) {
  const CombatStateConfig& state = WorldRulesFacade::Instance().worldRules->CombatStateConfig.At("default");
  return GetValueForLevel(static_cast<float>(baseValue), level, state.UnitHealthPerLevel);
}

std::string CombatViewUtils::GetPlayerName(std::string_view name) {
  return name.starts_with("ID_") ? Localizer::GetString(name) : std::string(name);
}

std::string CombatViewUtils::GetCommanderFaction(std::string_view commanderId) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return config ? std::string(config->faction) : "Tehlani";
}

std::string CombatViewUtils::GeneraliseFaction(std::string_view faction) {
  const std::string upper = Localizer::ToUpper(faction);
  for (const char* known : {"KOVANT", "TEHLANI"}) {
    if (upper.find(known) != upper.npos) return known;
  }
  throw std::invalid_argument("faction not handled:" + upper);
}

static std::string BattleTitle(std::string_view enemy, std::string_view enemyFaction, bool isNPC, bool isRally) {
  const std::string key = std::string("ID_") + (isRally ? "RALLY_" : "SOLO_") + (isNPC ? "PVE_" : "PVP_") +
                          CombatViewUtils::GeneraliseFaction(LocalPlayerUtils::Faction()) + "_" +
                          CombatViewUtils::GeneraliseFaction(enemyFaction);
  return Localizer::Substitute(key).Param("player1", "").Param("player2", enemy).Build();
}

std::string CombatViewUtils::GetBattleTextForTitle(const WorldShared::ObjectData& target) {
  const CommanderConfig* enemy = WorldRulesFacade::Instance().GetCommanderConfig(target.commanderId);
  if (!enemy) return BattleTitle("NPC", "Tehlani", true, false);
  return BattleTitle(GetPlayerName(enemy->FlavorName()), enemy->faction, true, false);
}

std::string CombatViewUtils::GetBattleTextForTitle(const WorldShared::EntityData& target, bool isRally) {
  return BattleTitle(GetPlayerName(target.playerName), GetCommanderFaction(target.configId),
                     WorldShared::CombatUtils::IsNPC(target), isRally);
}

std::string CombatViewUtils::GetCampaignBattleTextForTitle(const WorldShared::ObjectData& target) {
  const CommanderConfig* enemy = WorldRulesFacade::Instance().GetCommanderConfig(target.commanderId);
  return enemy ? Localizer::Substitute("ID_CAMPAIGN_MARCH_TITLE", "enemy", GetPlayerName(enemy->FlavorName())) : "";
}

std::string_view CombatViewUtils::GetBattleTextForButton(std::string_view opponentFaction) {
  return GeneraliseFaction(LocalPlayerUtils::Faction()) == GeneraliseFaction(opponentFaction)
             ? "ID_RADIAL_BUTTON_ATTACK_SAME_FACTION"
             : "ID_RADIAL_BUTTON_ATTACK_DIFFERENT_FACTION";
}

std::string_view CombatViewUtils::GetBattleTextForButton(const WorldShared::EntityData& target) {
  return GetBattleTextForButton(target.faction == WorldShared::EntityFaction::Neutral
                                    ? GetCommanderFaction(target.configId)
                                    : std::string(engine::EnumName(target.faction)));
}

std::string_view CombatViewUtils::GetBattleTextForButton(const WorldShared::ObjectData& target) {
  return GetBattleTextForButton(GetCommanderFaction(target.commanderId));
}
