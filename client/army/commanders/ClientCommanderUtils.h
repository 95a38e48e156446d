#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/army/CommanderRules.h"
#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/sdk/rewards/Buff.h"
#include "engine/core/Math.h"

class ClientContinentContext;
struct CommanderClassConfig;
struct CommanderConfig;
struct CommanderLevelConfig;
struct WorldHarvestableConfig;
struct WorldRules;
namespace ArmySelect {
struct TargetInfo;
}
namespace WorldShared {
class ContinentContext;
struct EntityData;
struct ObjectData;
}  // namespace WorldShared

// A commander's status, as shown in lists and on the map.
enum class CmdrDisplayStatus {
  None,
  Idle,
  Moving,
  RallyWaiting,
  PotentionalCombat,  // in a battle that the player cannot join, at least not yet
  Combat,
  Harvesting,
  DefendingBase,
  DefendingControlPoint,
  DefendingSacredSite,
  Encamping,
  Locked,
  Rental,
  Exhausted,
  Recovering,
  DoneRecovering,
  Unlockable,
  DefendingGate,
  Returning,
};

// A value with and without buffs.
template <class T>
struct CommanderStatValues {
  T BuffedValue{};
  T UnBuffedValue{};
  bool operator==(const CommanderStatValues&) const = default;
};

// What the player's commanders can do now, on the map and off it. A `commanderId` is an id in the rules, and `now` a
// time in milliseconds. Health ranges from 0 to 1; reading it ends a recovery whose time is up. Main thread.
struct ClientCommanderUtils : CommanderRules {
  using Commander = std::shared_ptr<CommanderData>;
  using Commanders = std::vector<Commander>;
  using Context = ClientContinentContext;
  using Entity = std::shared_ptr<WorldShared::EntityData>;
  using Tags = std::span<const std::string>;  // tags of the action that a stat is computed for

  // ---- Records and rules
  static Commander GetCommanderById(std::string_view instanceId);  // null if the player has no such commander
  static const CommanderConfig* GetCommanderConfig(std::string_view commanderId, const WorldRules& rules);
  static const CommanderLevelConfig* GetCommanderLevelConfig(std::string_view commanderId, std::int32_t level,
                                                             const WorldRules& rules);
  static const CommanderLevelConfig* GetCommanderLevelConfig(std::string_view classId, std::int32_t rarity,
                                                             std::int32_t level, const WorldRules& rules);
  // Without `rules`, the current ones apply.
  static bool IsMaxLevel(std::string_view commanderId, std::int32_t level, const WorldRules* rules = nullptr);
  static std::int32_t GetUnlockDeficit(std::string_view commanderId);  // missing shards; throws if not unlockable

  static void SetTalentRank(CommanderData& commander, std::string_view talentId, std::int32_t rank);

  // ---- Stats
  // Returns the stat at the commander's level, with and without the player's buffs and the commander's talents.
  static CommanderStatValues<float> GetBuffedCommanderStat(const CommanderData& commander, std::string_view statId,
                                                           Tags actionTags,
                                                           Hux::Zentro::BuffList* talentBuffs = nullptr);
  static Hux::Zentro::BuffList GetBuffsFromTalents(const CommanderData& commander, std::string_view statId,
                                                   Tags actionTags);
  // Whether the part of a buff that comes from this source affects commanders' stats. If the source is a commander, the
  // part comes from a player-wide talent, which does not.
  static bool ShouldIncludeBuffSource(std::string_view source);
  static bool DoesBuffGrantAttribute(const Hux::Zentro::Buff& buff, std::string_view attributeName, Tags actionTags);
  static CommanderStatValues<float> GetBuffedCommanderMoveSpeed(const CommanderData& commander);  // hexes per second
  static CommanderStatValues<float> GetBuffedCommanderLootSteal(const CommanderData& commander, Tags actionTags,
                                                                Hux::Zentro::BuffList* talentBuffs = nullptr);
  static std::string GetStatDisplayString(std::string_view statId, float value);
  static CommanderStatValues<float> CalcHarvestSpeed(const WorldShared::ObjectData& harvestable,
                                                     const CommanderData& commander);
  static CommanderStatValues<std::int64_t> CalcHarvestDuration(const WorldShared::ObjectData& harvestable,
                                                               const CommanderData& commander);  // in milliseconds
  static std::int64_t CalcHarvestDuration(const WorldShared::ContinentContext& context,
                                          const WorldShared::ObjectData& harvestable, WorldShared::EntityData& army,
                                          std::optional<float> joinerSpeed = {});

  // ---- Location and status
  static bool IsBusy(const Context& context, const CommanderData& commander, bool countGateArmiesAsBusy);
  static Entity GetEntityWithCommander(const Context& context, const CommanderData& commander);  // or null
  static bool IsEntityBusy(const Context& context, const WorldShared::EntityData& entity);
  static bool IsEntityAtHome(const Context& context, const WorldShared::EntityData& entity);
  static bool IsDefendingGate(std::string_view commanderId);
  static CmdrDisplayStatus GetDisplayStatus(const Context& context, std::string_view commanderId);
  static CmdrDisplayStatus GetDisplayStatus(const Context& context, std::string_view commanderId,
                                            WorldShared::EntityData* entity);  // null: not on the map
  static CmdrDisplayStatus GetGroupDisplayStatus(const WorldShared::EntityData& groupEntity);

  // ---- March limit
  static std::int32_t GetMaxMarches() { return GetNumMaxMarchBuffs() + 1; }
  static std::int32_t GetNumMaxMarchBuffs();
  static std::int32_t GetNumUnlockedMarches();  // excludes rented slots
  static std::vector<Entity> GetAwayArmyEntities(const Context& context);
  static std::int32_t GetNumAvailableArmyEntities(const Context& context);
  static bool HasFreeMarch();  // on the player's continent; false if it is not loaded
  // Up to two additional slots can be rented.
  static bool HasActiveRentalSlot1();
  static bool HasActiveRentalSlot2();
  static std::int32_t GetNumRentedSlots() { return HasActiveRentalSlot1() + HasActiveRentalSlot2(); }
  static Hux::Zentro::BuffList GetRentedSlot1();
  static Hux::Zentro::BuffList GetRentedSlot2();
  static Hux::Zentro::BuffList GetArmySlotRentals();  // both slots
  // Returns the slot to rent next.
  static std::string_view GetRentalConfigId() { return HasActiveRentalSlot1() ? "rental2" : "rental1"; }

  // Returns the player's army that takes part in the defense, or is on its way to it; null if none.
  static Entity GetLocalInvolvedEntityForReinforce(const Context& context, const Entity& target);
  // Returns the player's army that takes part in the rally, or is on its way to it; null if none.
  static Entity GetLocalInvolvedEntityForPendingRally(const Context& context, const Entity& rally);
  static bool CanAffordMoveOrder(const Context& context, HexPos hex, std::optional<RedeemerObject>& cost);

  // ---- Health
  static float GetHealth(CommanderData& commander);
  static float GetHealth(std::string_view commanderId);  // 1 if the player does not have the commander
  static bool IsDead(CommanderData& commander) { return GetHealth(commander) == 0; }
  static bool IsRecovering(CommanderData& commander);
  static bool IsRecovering(CommanderData& commander, std::int64_t now);
  static bool IsIncapacitated(CommanderData& commander) { return IsRecovering(commander) || IsDead(commander); }
  static bool IsIncapacitated(std::string_view commanderId);
  static bool NeedsHealing(CommanderData& commander) { return !IsRecovering(commander) && GetHealth(commander) < 1; }
  static bool IsInRecoverySlot(const CommanderData& commander) { return commander.recoverySlot > 0; }
  static bool HasAtleastOneBuildingDestroy(const CommanderData& commander);
  static engine::Color HealthColor(float health);
  static void UpdateRecovery(CommanderData& commander, std::int64_t now);
  static void FinishRecovering(CommanderData& commander);
  static float GetRecoveryPercent(const CommanderData& commander, std::int64_t now);  // health shown while recovering
  static std::int32_t GetRushCost(const CommanderData& commander);                    // price in "hc" to recover now
  static std::int32_t GetRushCost(const CommanderData& commander, std::int64_t now);
  static std::int32_t CalcCommanderRecoveryTime(CommanderData& commander);  // in seconds
  static std::int32_t GetAvailableSlotNumber();                             // first free recovery slot; 0: none
  static std::int32_t GetMaxRecoverySlots();
  static bool RecoveryBuildingRequiresAttention();
  static std::string_view GetCanHealError(const Context& context, const CommanderData& commander);  // text id or empty
  static bool CanBeHealed(const Context& context, CommanderData& commander) {
    return GetHealth(commander) < 1 && GetCanHealError(context, commander).empty();
  }
  static bool TryToHealCommander(const Context& context, const CommanderData& commander);  // opens the recovery popup
  // Returns the commander's health in a battle: the fraction that remains of the total health of their buildings.
  // `structureHealth` is keyed by persistent id.
  static float CalculateCommanderHealth(std::string_view commanderId, std::int32_t commanderLevel,
                                        const Table<float>& structureHealth);

  // ---- Actions
  // Returns "Attack", "Reinforce", "Encamp" or a type of harvestable; empty: none.
  static std::string GetActionForTarget(const ArmySelect::TargetInfo& target);
  static std::string GetActionForTargetId(std::string_view targetId);
  static std::string GetValidCommanderActionForNode(const WorldShared::ObjectData* object);
  static std::string GetValidCommanderActionForHex(const Context& context, HexPos hex);
  static Commanders GetValidCommandersForAction(std::string_view action);
  static Commanders GetValidCommandersForTarget(const ArmySelect::TargetInfo& target);
  static Commanders GetValidCommandersForTargetId(std::string_view targetId);
  static Commanders GetValidCommandersForHex(const Context& context, HexPos hex);
  static Commanders GetAvailableCommandersForAction(const Context& context, std::string_view action);
  static std::vector<std::string_view> GetUnlockableCommanderForAction(std::string_view action);
  static const CommanderClassConfig* GetCommanderClassConfigForAction(std::string_view action);  // or null
  static std::string GetCommanderClassNameForAction(std::string_view action);
  static void SortCommandersForCombat(const Context& context, Commanders& commanders);
  static void SortCommandersForHarvestable(const Context& context, Commanders& commanders,
                                           const WorldHarvestableConfig& harvestable);
  static std::int32_t getTalentLevel(const CommanderData& commander);  // highest rank of any talent; 0 without talents
  static std::string GetStrongestCommanderSprite(std::int64_t uid);    // used as the player's portrait
};
