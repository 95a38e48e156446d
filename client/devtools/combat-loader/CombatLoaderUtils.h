#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/CommanderLayoutConfigManager.h"

struct CommanderConfig;
struct CommanderTalentConfig;

// Makes pieces of a battle from the rules and from what a developer has chosen.
struct CombatLoaderUtils {
  using Names = std::vector<std::string>;

  // ---- Decks of text/Baseline/DebugDeployBar.json: those of a faction, and numbered ones
  static Names GetEntities(std::string_view faction);
  static bool GetDeck(int deckNum, Names& deckList);      // always eight cards; false if the deck has no units
  static Names GetEntityIcons(std::string_view faction);  // in the order of GetEntities
  static Names GetEntityCosts(std::string_view faction);  // in the order of GetEntities
  static std::string GetStartingArmy(std::string_view commanderId, std::string_view faction);  // throws if none exists

  // ---- Commanders
  static const CommanderConfig* FindCommander(std::string_view name);  // by display name; null if unknown
  // Returns the name of the first main building, or with `main` false, of the first tower that defends it. If there is
  // none, logs an error and returns "Error".
  static std::string GetBuilding(std::string_view commanderId, bool main);
  static std::string GetBuilding(const config::CommanderLayoutConfigManager::ConfigData& layoutData,
                                 bool main);  // empty if there is none
  static std::string GetLocalizedTalentDescriptions(std::string_view commanderId);
  static Names GetEntitiesForCommander(std::string_view commanderId);  // the units that the commander's talents affect
  static std::vector<const CommanderTalentConfig*> getTalentConfigs(std::string_view id);  // talents of all ranks
  // Returns the effects of the commander's talents in a battle, up to a rank, in the simulation's format. Throws if a
  // buff is unknown.
  static std::string GetBuffs(std::string_view commanderId, int commanderLevel, int maxRank);
};
