#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/ArmyData.h"
#include "client/rules/army/DeckRules.h"
#include "client/rules/data/CommanderData.h"

// Commanders' decks, by index. Each slot of a deck holds a unit or is empty.
struct ArmyUtils : DeckRules {
  static constexpr std::int32_t kMaxArmySize = 8;
  static constexpr std::string_view DefaultArmyId = "0";  // index of the first deck, as a string

  static std::int32_t GetNumArmies(const CommanderData& commander) {
    return static_cast<std::int32_t>(commander.decks.size());
  }
  static CommanderData::Deck* GetDeck(CommanderData& commander, std::int32_t index);  // null if there is no such deck
  // Returns false if there is no such slot.
  static bool SetArmySlotId(CommanderData& commander, std::int32_t index, std::int32_t slotIndex, std::string unitId);

  // Returns the decks of the player's commander with this id in the rules.
  static std::vector<CommanderData::Deck> GetArmiesForDisplay(std::string_view commanderId);
  // Returns the ids of the decks of the player's commander. They always include `DefaultArmyId`.
  static std::vector<std::string> GetDecksIdsForDisplay(std::string_view commanderId);

  static bool IsEmpty(const ArmyData::UnitInfo& unit) { return unit.Id.empty(); }
  static std::vector<std::string> GetResupplyMethods() { return {"resupply"}; }

  using DeckRules::CanReplaceSlot;
  static TransferResult CanReplaceSlot(std::string_view commanderId, std::string_view armyId, std::int32_t slotIndex,
                                       std::string_view unitId);
};
