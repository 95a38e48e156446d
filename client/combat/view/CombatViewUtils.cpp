/*
 * Turns the players and targets of battles into names, titles and button texts. Names and factions
 * are resolved first, with "NPC" or the Tehlani faction standing in where a commander has no
 * config. The titles then build a localization key from the kind of battle and both factions and
 * fill in the names. The button functions return only a key, which the caller still has to
 * localize.
 */
#include "client/combat/view/CombatViewUtils.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/text/Localizer.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/Factions.h"
#include "client/rules/world/CombatUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Hux::Localizer;

// ---- Players and factions

std::string CombatViewUtils::LocalizePlayerName(std::string_view name) {
  if (name.starts_with("ID_")) return Localizer::GetString(name);
  const std::string id = "ID_" + std::string(name);
  // The name "Wolf" is looked up as ID_Wolf and shown as "Wolf" if there is no such text.
  return Localizer::HasString(id) ? Localizer::GetString(id) : std::string(name);
}

std::string CombatViewUtils::GetPlayerName(const CombatInstanceData::Player& player) {
  // Only the name of an NPC may stand for a key. A player's name is shown as it is, even if it
  // begins with "ID_".
  return player.Uid == CombatInstanceData::UID_NPC ? LocalizePlayerName(player.Name) : player.Name;
}

std::string CombatViewUtils::GetPlayerName(std::string_view name) {
  return name.starts_with("ID_") ? Localizer::GetString(name) : std::string(name);
}

std::string CombatViewUtils::GetNPCName(const WorldShared::ObjectData& object) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(object.commanderId);
  return config ? config->FlavorName() : "NPC";
}

std::string CombatViewUtils::GetCommanderFaction(std::string_view commanderId) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return config ? std::string(config->faction) : Factions::Tehlani;
}

std::string CombatViewUtils::GeneraliseFaction(std::string_view faction) {
  const std::string upperFaction = engine::ToUpper(faction);
  // A text that contains a known name is reduced to it, so "Tehlani" becomes TEHLANI. One with
  // neither name ends in the exception below.
  for (const char* known : {"KOVANT", "TEHLANI"}) {
    if (engine::ContainsText(upperFaction, known)) return known;
  }
  throw std::invalid_argument("faction not handled:" + upperFaction);
}

bool CombatViewUtils::IsCombatAgainstLocalBase(const CombatInstanceData& combat) {
  // Without world data the answer is false. The local player must take part with a gate level
  // other than 0.
  return combat.WorldData && std::ranges::any_of(combat.WorldData->participants, [](const auto& participant) {
           return participant.gateLevel != 0 && participant.uid == LocalPlayerUtils::uid();
         });
}

// ---- Titles of battles

std::string CombatViewUtils::GetBattleTextForTitle(std::string_view player1Name, std::string_view player1Faction,
                                                   std::string_view player2Name, std::string_view player2Faction,
                                                   bool isNPC, bool isRally) {
  // A rally of a Kovant against a Tehlani player gives ID_RALLY_PVP_KOVANT_TEHLANI. The order
  // matters: the faction of player 1 comes first.
  const std::string key = std::string("ID_") + (isRally ? "RALLY_" : "SOLO_") + (isNPC ? "PVE_" : "PVP_") +
                          GeneraliseFaction(player1Faction) + "_" + GeneraliseFaction(player2Faction);
  return Localizer::Substitute(key).Param("player1", player1Name).Param("player2", player2Name).Build();
}

// Leaves out the local player's name, because these titles do not contain it.
static std::string MyBattleTitle(std::string_view enemy, std::string_view enemyFaction, bool isNPC, bool isRally) {
  return CombatViewUtils::GetBattleTextForTitle({}, LocalPlayerUtils::Faction(), enemy, enemyFaction, isNPC, isRally);
}

std::string CombatViewUtils::GetBattleTextForTitle(const WorldShared::ObjectData& target) {
  const CommanderConfig* enemy = WorldRulesFacade::Instance().GetCommanderConfig(target.commanderId);
  // An enemy without a config counts as a Tehlani NPC, because the key needs a faction that
  // GeneraliseFaction knows.
  if (!enemy) return MyBattleTitle("NPC", Factions::Tehlani, /*isNPC=*/true, /*isRally=*/false);
  return MyBattleTitle(GetPlayerName(enemy->FlavorName()), enemy->faction, /*isNPC=*/true, /*isRally=*/false);
}

std::string CombatViewUtils::GetBattleTextForTitle(const WorldShared::EntityData& target, bool isRally) {
  return MyBattleTitle(GetPlayerName(target.playerName), GetCommanderFaction(target.configId),
                       !CombatInstanceData::IsPlayer(target.uid), isRally);
}

std::string CombatViewUtils::GetCampaignBattleTextForTitle(const WorldShared::ObjectData& target) {
  const CommanderConfig* enemy = WorldRulesFacade::Instance().GetCommanderConfig(target.commanderId);
  // Unlike the other titles, this one is empty if the commander has no config.
  return enemy ? Localizer::Substitute("ID_CAMPAIGN_MARCH_TITLE", "enemy", GetPlayerName(enemy->FlavorName())) : "";
}

std::string_view CombatViewUtils::GetBattleTextForButton(std::string_view opponentFaction) {
  // Both sides are reduced first, so that different spellings of one faction compare as equal.
  return GeneraliseFaction(LocalPlayerUtils::Faction()) == GeneraliseFaction(opponentFaction)
             ? "ID_RADIAL_BUTTON_ATTACK_SAME_FACTION"
             : "ID_RADIAL_BUTTON_ATTACK_DIFFERENT_FACTION";
}

std::string_view CombatViewUtils::GetBattleTextForButton(const WorldShared::EntityData& target) {
  // Neutral is neither of the two factions that GeneraliseFaction accepts, so the commander's
  // faction takes its place.
  return GetBattleTextForButton(target.faction == WorldShared::EntityFaction::Neutral
                                    ? GetCommanderFaction(target.configId)
                                    : std::string(engine::EnumName(target.faction)));
}

std::string_view CombatViewUtils::GetBattleTextForButton(const WorldShared::ObjectData& target) {
  return GetBattleTextForButton(GetCommanderFaction(target.commanderId));
}
