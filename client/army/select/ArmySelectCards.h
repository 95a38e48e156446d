#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/army/select/ArmySelectUtils.h"
#include "client/army/select/StatCardViews.h"

struct UnitConfig;

// Stat cards of an army for its current target.
struct ArmySelectCards {
  using StatCard = ArmySelect::StatCard;
  using TargetInfo = ArmySelect::TargetInfo;
  using Deck = ArmySelectUtils::Deck;
  using Context = ClientContinentContext;

  static StatCard GetArmyPowerCardProps(const CommanderData& commander, const Deck& deck, const TargetInfo& target);
  // Returns nullopt while the player has no base.
  static std::optional<StatCard> GetTravelDurationCardProps(const Context& context, const CommanderData& commander,
                                                            const TargetInfo& target);
  static StatCard GetTravelDurationCardProps(const Context& context, WorldShared::EntityData& army,
                                             const TargetInfo& target);
  static StatCard GetTravelDurationCardProps(HexPos start, HexPos end, float speed, bool isBuffed);
  // Requires `target.obj`. With a `rally`, shows the duration for the whole rally including `commander`, who may be
  // null.
  static StatCard GetHarvestDurationCardProps(const Context& context, const CommanderData* commander,
                                              const TargetInfo& target, WorldShared::EntityData* rally);
  // Requires `target.obj`. With a `rally`, shows the skill of the whole rally including `commander`, who may be null.
  static StatCard GetHarvestSkillCardProps(const Context& context, const CommanderData* commander,
                                           const TargetInfo& target, WorldShared::EntityData* rally);
  static StatCard GetLootStealCardProps(const CommanderData& commander, const TargetInfo& target);
  static StatCard GetLootStealCardProps(const Context& context, WorldShared::EntityData& army,
                                        const TargetInfo& target);
  static std::vector<StatCard> GetGlobalUnitLevelCardProps(const Deck& deck);  // unit levels from the player's buffs
  // Returns the unit levels that the commander adds.
  static std::vector<StatCard> GetUnitLevelCardProps(const CommanderData& commander, const Deck& deck,
                                                     const TargetInfo& target);

  static void ShowUnitLevelBuffModal(const UnitConfig& unit, bool hasUnitInDeck, bool isAllianceBuff,
                                     std::int32_t buffAmount);
  static void ShowUnitInfoModal(const UnitConfig& unit, bool showTroopDetailsButton, std::int32_t unitLevel);
};
