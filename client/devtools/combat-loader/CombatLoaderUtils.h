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
  static bool GetDeck(int deckNum, Names& deckList);          // as eight cards; false for one without units
  static Names GetEntityIcons(std::string_view faction);      // for each of GetEntities
  static Names GetEntityCosts(std::string_view faction);      // likewise
  static std::string GetStartingArmy(std::string_view commanderId, std::string_view faction);  // throws without one

  // ---- Commanders
  static const CommanderConfig* FindCommander(std::string_view name);  // by the name that is shown; or null
  // The name of the first main building, or else the first tower before it; "Error", and a line in the log, without one.
  static std::string GetBuilding(std::string_view commanderId, bool main);
  static std::string GetBuilding(const config::CommanderLayoutConfigManager::ConfigData& layoutData, bool main);  // or ""
  static std::string GetLocalizedTalentDescriptions(std::string_view commanderId);
  static Names GetEntitiesForCommander(std::string_view commanderId);  // that his talents are about
  static std::vector<const CommanderTalentConfig*> getTalentConfigs(std::string_view id);  // of all ranks
  // What his talents do in a battle, up to a rank, as the simulation reads it. Throws for a buff that nobody knows.
  static std::string GetBuffs(std::string_view commanderId, int commanderLevel, int maxRank);
};
