#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/CommanderLayoutConfigManager.h"

struct CommanderConfig;
struct CommanderTalentConfig;

// Reads the choices of CombatLoaderPopup, and the data for its battles, from the rules.
struct CombatLoaderUtils {
  using Names = std::vector<std::string>;

  // ---- Decks of content/bundles/DevTools/text/Baseline/DebugDeployBar.json
  // Returns the units of a deck. `faction` is the name of a faction, or of a deck such as "Deck1".
  static Names GetEntities(std::string_view faction);
  // Fills `deckList` with eight units: a shorter deck repeats its last unit. Returns false if the deck is empty.
  static bool GetDeck(int deckNum, Names& deckList);
  static Names GetEntityIcons(std::string_view faction);  // in the order of GetEntities
  static Names GetEntityCosts(std::string_view faction);  // in the order of GetEntities
  static std::string GetStartingArmy(std::string_view commanderId, std::string_view faction);  // throws if none exists

  // ---- Commanders
  static const CommanderConfig* FindCommander(std::string_view name);  // by display name; null if unknown
  // Returns the name of the commander's first main building, or if `main` is false, of the first tower that defends it.
  // Logs an error and returns "Error" if there is none.
  static std::string GetBuilding(std::string_view commanderId, bool main);
  // Does the same for a layout, but returns an empty string if there is no such building.
  static std::string GetBuilding(const config::CommanderLayoutConfigManager::ConfigData& layoutData, bool main);
  static std::string GetLocalizedTalentDescriptions(std::string_view commanderId);
  static Names GetEntitiesForCommander(std::string_view commanderId);  // the units that the commander's talents affect
  static std::vector<const CommanderTalentConfig*> getTalentConfigs(std::string_view id);  // all ranks of the talent
  // Returns the buffs that the commander brings into a battle, as JSON for the simulation: one for the commander's
  // level, and the buffs of the talents. `maxRank` limits the talents' ranks. Throws if a buff is unknown.
  static std::string GetBuffs(std::string_view commanderId, int commanderLevel, int maxRank);
};
