#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/rules/army/BattleBuffs.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

class ClientContinentContext;
struct UnitConfig;
struct UnitIconProperties;
struct WorldHarvestableConfig;
namespace ArmySelect {
struct ArmySelectState;
}
namespace Hux::Zentro {
struct Buff;
}
namespace WorldShared {
class ContinentContext;
enum class EntityFaction;
}  // namespace WorldShared

// Helps to choose a commander: the levels that their units gain, the power of their army and what it may win. For
// targets in the campaign and on the islands, a commander's state does not depend on the map. Main thread.
struct ArmySelectUtils {
  using TargetInfo = ArmySelect::TargetInfo;
  using Tags = std::vector<std::string>;
  using Deck = std::vector<std::string>;
  using LevelBuffs = Table<std::int32_t>;  // extra levels by unit filter, in the order in which they were found

  // ---- Action tags
  // Returns the tags that describe what an army does at the target. Some buffs apply only to certain tags.
  static Tags GetActionTagsForTargetType(const TargetInfo& target);  // throws for combined types
  static Tags GetActionTagsForTargetType(ArmySelect::TargetType type,
                                         const std::shared_ptr<WorldShared::EntityData>& entity,
                                         const std::shared_ptr<WorldShared::ObjectData>& obj);
  static void AddEntityTypeTags(Tags& tags, const WorldShared::EntityData& entity);
  static void AddObjectTypeTags(Tags& tags, const WorldShared::ObjectData* object);   // `object` may be null
  static void AddHarvestableTags(Tags& tags, const WorldShared::ObjectData* object);  // `object` may be null
  static void AddAllSoloHarvestableTags(Tags& tags);  // adds the tags of all harvestables for single armies

  // ---- Level buffs
  static LevelBuffs GetLevelBuffs(const CommanderData& commander, const TargetInfo& target);
  static LevelBuffs GetLevelBuffs(const WorldShared::ContinentContext& context, WorldShared::EntityData* army,
                                  WorldShared::EntityFaction opponent);              // accepts armies of any player
  static LevelBuffs GetGlobalLevelBuffs(std::string_view includeObjectFilter = {});  // buffs that all commanders have
  static LevelBuffs GetAllRelevantBuffs(const CommanderData* commander, const TargetInfo& target);
  // Adds the levels from a commander's talent that count for `actionTags`.
  static void AddBuffs(std::string_view talentId, std::int32_t talentRank, const Tags& actionTags, LevelBuffs& buffs);
  static void AddLevelBuff(const Hux::Zentro::Buff& buff, std::int32_t amount, LevelBuffs& buffs);
  static void AddOrIncrementLevelBuff(std::int32_t amount, LevelBuffs& buffs, std::string_view filterId);
  static void AppendLevelBuffs(LevelBuffs& buffs, const LevelBuffs& more);
  static bool IsLevelBuff(const Hux::Zentro::Buff& buff);
  // Returns the factor by which the player's buffs raise a gain; 1 without buffs.
  static float GetBonusMultiplierFromBuffs(std::string_view attributeType, const Tags& actionTags);

  using UnitBuff = BattleBuffs::UnitBuff;
  static UnitBuff GetUnitLevelBuffAmount(const LevelBuffs& buffs, std::string_view unitId);
  static constexpr std::string_view kSentryTowerAttribute = BattleBuffs::kSentryTowerAttribute,
                                    kCommandTowerAttribute = BattleBuffs::kCommandTowerAttribute,
                                    kWallTowerAttribute = BattleBuffs::kWallTowerAttribute;
  static std::int32_t GetLevelBuffAmountByAttribute(const LevelBuffs& buffs, std::string_view attribute);
  static const UnitConfig* GetSpecificUnitFromFilter(std::string_view filterId);  // null if it matches several units
  // Returns whether the commander has a talent for a unit that is not in the deck.
  static bool HasInactiveUnitLevelTalent(const CommanderData& commander, const Deck& deck, const TargetInfo& target);

  // ---- Power
  static std::int32_t GetUnitBaseLevel(const TargetInfo& target, std::string_view unitId);  // ignores buffs
  static std::int32_t GetLocalArmyPower(const CommanderData& commander, const Deck& deck, const TargetInfo& target);
  static std::int32_t GetLocalArmyPower(const CommanderData& commander, const Deck& deck, const TargetInfo& target,
                                        LevelBuffs globalBuffs);  // lets callers get `globalBuffs` once for many calls
  static std::int32_t GetEnemyArmyPower(const WorldShared::ContinentContext& context, const TargetInfo& target);
  struct TowerLevels {
    std::int32_t gate = 0, sentryTower = 0, commanderTower = 0;
    bool operator==(const TowerLevels&) const = default;
  };
  static TowerLevels GetTowerLevels(const WorldShared::ContinentContext& context, const TargetInfo& target);
  static std::vector<RedeemerObject> GetDisplayableCombatRewards(std::int32_t myArmyPower, std::int32_t enemyArmyPower,
                                                                 const TowerLevels& towers, bool isNPC, bool isRally,
                                                                 const WorldHarvestableConfig* harvestable);

  // ---- A commander's state for a target
  static float GetCommanderHealth(const TargetInfo& target, CommanderData& commander);  // from 0 to 1
  static bool GetCommamnderIsBusy(const ClientContinentContext* context, const TargetInfo& target,
                                  const CommanderData& commander);
  static bool IsIncapacitated(const TargetInfo& target, CommanderData& commander);
  static bool CanRecoverCommander(const TargetInfo& target, CommanderData& commander);
  static std::int32_t GetPotentionalPower(CommanderData& commander, const TargetInfo& target,
                                          const LevelBuffs& globalBuffs = GetGlobalLevelBuffs());

  // ---- Recommendations
  using Commanders = std::vector<std::shared_ptr<CommanderData>>;
  // Returns a negative number if `a` comes first.
  static std::int32_t SortByAvailableRecommendationAndLevel(const ArmySelect::CommanderInfo& a,
                                                            const ArmySelect::CommanderInfo& b);
  // Sorts the best commanders first, and marks the best one for each RecommendationType.
  static std::vector<ArmySelect::CommanderInfo> SortAndRecommendCommanders(const ClientContinentContext* context,
                                                                           const Commanders& commanders,
                                                                           const TargetInfo& target);

  // ---- The current choice and its target
  static std::optional<Deck> GetSelectedDeck(const ArmySelect::ArmySelectState& state);
  // Returns a deck as icons, one for each slot of a full army. Levels include buffs.
  static std::vector<UnitIconProperties> GetUnitGridProps(const ArmySelect::ArmySelectState& state, const Deck& deck);
  // Returns the health of a base or an army, from 0 to 1.
  static std::optional<float> GetTargetHealth(const WorldShared::ContinentContext& context,
                                              WorldShared::EntityData* target);
  static ArmySelect::TargetType GetTargetTypeForReinforce(const WorldShared::EntityData& target);  // or Invalid
};
