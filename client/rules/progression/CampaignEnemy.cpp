/*
 * Builds the enemy player and picks the battlefield from a campaign node and its commander's row.
 * Values that the node leaves empty fall back to the commander's or to a default. Whether the node
 * has a base decides both the map and the army id, so the two agree.
 */
#include "client/rules/progression/CampaignEnemy.h"

#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"

// The node's commanderId must have a row, because the result is dereferenced here.
static const CommanderConfig& EnemyCommander(const CampaignConfig& node) {
  return *WorldRulesFacade::Instance().GetCommanderConfig(node.commanderId);
}

// The commander's fallback layout does not count: a node without a layout of its own and with
// special at 0 is fought on the plain map.
static bool HasBase(const CampaignConfig& node) { return node.special > 0 || !node.layout.empty(); }

CombatInstanceData::Player CampaignEnemy::MakePlayer(const CampaignConfig& node) {
  const CommanderConfig& commander = EnemyCommander(node);
  CombatInstanceData::Player enemy;
  enemy.Uid = CombatInstanceData::UID_NPC;
  enemy.Type = static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI);
  enemy.Name = commander.FlavorName();
  enemy.Layout = node.layout.empty() ? commander.combatLayout : node.layout;
  enemy.Loadout = node.loadout;
  enemy.CommanderId = node.commanderId;
  enemy.CommanderLevel = node.commanderLevel;
  enemy.Team = "Team1";
  enemy.Side = 1;
  if (HasBase(node)) enemy.ArmyId = node.id;
  return enemy;
}

std::string CampaignEnemy::MapName(const CampaignConfig& node) {
  if (!HasBase(node)) return "PlainsA";
  return Factions::IsKovant(EnemyCommander(node).faction) ? "GroundBase_kovant" : "GroundBase_tl";
}

std::string CampaignEnemy::CombatStateConfigId(const CampaignConfig& node) {
  return node.combatStateConfig.empty() ? "npc_difficulty_01" : node.combatStateConfig;
}
