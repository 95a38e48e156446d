#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/data/Table.h"
#include "client/rules/Factions.h"

struct AchievementLog;
struct ActiveBuffSlot;
struct ActiveBuffSlotHC;
struct BaseData;
struct BuildingConfig;
struct ChallengeLog;
struct CommanderData;
struct ConsumableBuffData;
struct DisplayableGood;
struct PlayerData;
struct QuestLog;
struct RedeemerObject;
struct UnitData;

namespace Hux::Zentro {
struct Alliance;
}
namespace WorldShared {
class ContinentContext;
struct EntityData;
enum class EntityFaction;
enum class RallyJoinOutcome : std::int32_t;
}  // namespace WorldShared

// The local player: who they are, what they own, and what they can do with it. All answers come from the services that
// hold the current data. Main thread only.
//
// The identity keeps its values after a logout; before the first login, they are 0 or empty. Functions that return a
// part of PlayerData() throw until it is loaded. Don't keep references to these parts, because each push may replace
// them. Checks of costs throw for ids that are not a resource, item or unit. Functions about the home base throw if
// there is none. Checks of buildings ignore their `baseId`, and always refer to the home base. An army's id is the
// index of a deck, as a string.
struct LocalPlayerUtils {
  static constexpr std::string_view BUFF_ACTIVATOR_FREE_SLOT = "bld_buff_unlock";
  static constexpr std::string_view BUFF_ACTIVATOR_HC_SLOT = "bld_hc_buff_unlock";

  // ---- Identity
  static std::int64_t uid();
  static const std::string& Faction();  // "Tehlani" or "Kovant"; empty until chosen
  static const std::string& Name();     // the id, if the player has no name yet
  static std::int32_t Timezone();       // in seconds east of UTC

  static bool IsKovant() { return Factions::IsKovant(Faction()); }
  static bool IsTehlani() { return Factions::IsTehlani(Faction()); }
  static bool IsFactionless() { return Faction().empty(); }
  static WorldShared::EntityFaction EntityFaction();

  static std::int32_t Level();
  static std::string cid();  // the continent's id
  static constexpr std::string_view LumoraIcon = "Bundles/UITextures/Icons/Tehlani/Commanders/cmd_tl_hunter_07_01b";

  // ---- Player data
  static std::shared_ptr<::PlayerData> PlayerData();  // null until loaded
  static const std::string& Template();
  static ::QuestLog& QuestLog();
  static Table<std::int32_t>& InventoryCaps();
  static Table<::UnitData>& UnitData();
  static ConsumableBuffData& ActiveConsumableBuffs();
  static void SetActiveConsumableBuffs(ConsumableBuffData buffs);
  static std::vector<std::string>& SeenBuildings();
  static std::vector<std::int64_t>& ValidTradeTimes();
  static std::int32_t HighestCommanderLevel();
  static const std::string& ProfilePictureSprite();
  static std::string ProfilePicturePath();
  static Table<::ChallengeLog>& ChallengeLog();
  static Table<AchievementLog>& OTALog();

  // ---- Resources and items
  static std::int32_t GetStat(std::string_view stat);
  static std::int64_t GetResourceAmount(std::string_view type);
  static std::int64_t hc() { return GetResourceAmount("hc"); }  // the premium currency
  static std::int64_t sp() { return GetResourceAmount("sp"); }
  static std::int64_t pvp() { return GetResourceAmount("pvp"); }
  static std::int64_t pve() { return GetResourceAmount("pve"); }
  static std::int64_t rally() { return GetResourceAmount("rally"); }
  static std::int64_t ac() { return GetResourceAmount("ac"); }
  static std::int64_t cpvp() { return GetResourceAmount("cpvp"); }
  static std::int64_t camp() { return GetResourceAmount("camp"); }
  static std::int64_t sc() { return GetInventoryCount("sc"); }  // the soft currency, which is an item
  static std::int32_t GetInventoryCount(std::string_view itemId);
  static std::int64_t aveAP();
  // Returns the number of gacha tokens for the good; if there are none, of the good itself.
  static std::int32_t GetCount(const DisplayableGood* good);

  // ---- Bases
  static std::shared_ptr<BaseData> HomeBase();
  static bool HasBase();
  static std::shared_ptr<BaseData> GetBaseDataById(std::string_view baseId);  // or null
  static std::string GateArmyId();
  static std::string GateCommanderId();
  static std::int32_t GetCommonsLevel();                            // 1 without a commons
  static const BuildingConfig* GetCommonsConfig();                  // null without a commons
  static std::int32_t GetStrongholdLevel(std::string_view baseId);  // level of the base's commons; 0 without a commons
  static std::int32_t GetStrongholdLevel(const BaseData& base);
  static std::int32_t GetHomeBaseStrongholdLevel();
  static std::int32_t GetBuildingScore();

  // ---- Commanders and units
  static const std::vector<std::shared_ptr<CommanderData>>& GetCommanders();
  static std::shared_ptr<CommanderData> GetCommanderById(std::string_view commanderId);             // or null
  static std::vector<std::string>* GetDeck(std::string_view commanderId, std::string_view armyId);  // or null
  static void SetArmySlotId(std::string_view commanderId, std::string_view armyId, std::int32_t slotIndex,
                            const std::string& unitId);
  static std::vector<std::string> GetUnitUnlocks();

  // ---- Content already seen, on this device
  static bool HasSeen(std::string_view id);
  static void MarkSeen(std::string_view id);

  // ---- The world and the alliance
  static std::int64_t GetShieldRemainingTimeMS();
  static WorldShared::RallyJoinOutcome ShouldAllowJoinGroup(const WorldShared::ContinentContext& context,
                                                            WorldShared::EntityData& groupEntity);
  static bool HasFulfilledNewMemberProbationPeriod();
  static bool HasFulfilledNewMemberProbationPeriod(const Hux::Zentro::Alliance* alliance);

  // ---- Costs
  static bool CanAffordCost(const RedeemerObject& cost);
  // Whether the player can pay each of these by itself, not all of them together.
  static bool CanAffordCost(const std::vector<RedeemerObject>& flattenedCosts);
  static bool CanAffordHardCurrency(std::int32_t currencyCost) { return hc() >= currencyCost; }
  static bool CanAffordSoftCurrency(std::int32_t currencyCost) { return sc() >= currencyCost; }
  // Checks only the soft currency among the costs.
  static bool CanAffordSoftCurrency(const std::vector<RedeemerObject>& spends);
  static bool CanApplySpend(const RedeemerObject& spend);
  // Whether the player can pay all of these together. `ignoreBuyable`: missing items that can be bought don't count.
  static bool CanApplySpends(const std::vector<RedeemerObject>& spends, bool ignoreBuyable);
  // Sets the missing quantity for each id that falls short, and leaves the other entries unchanged.
  static void GetMissingSpends(const std::vector<RedeemerObject>& spends, Table<std::int64_t>& missing);

  // ---- Unlocks
  static bool IsUnlocked(std::string_view unlockId);
  static bool CanUnlock(std::string_view unlockId);
  // Buys the unlock, and finishes the building upgrade that comes with it. If `entityId` is empty, the rules choose the
  // building.
  static void DoUnlock(const std::string& unlockId, std::string entityId, bool buyMissing);
  static bool Unlocked(std::string_view configId);  // whether the home base's buildings have the required level

  // ---- Buildings of the home base
  enum class BuildCheck {
    NoConfig,
    CannotAffordCost,
    AtBuildingLimit,
    InsufficientLevel,
    BuildQueuesFull,
    InsufficientPrereq,
    Success
  };
  static BuildCheck CanBuildBuilding(std::string_view baseId, std::string_view buildingName);
  static BuildCheck CanUpgradeBuilding(std::string_view baseId, std::string_view buildingName);
  static bool AtBuildingLimit(std::string_view baseId, const BuildingConfig& config);
  static bool SatisfiesBuildingPrereq(std::string_view baseId, const BuildingConfig& config);
  static bool CanAffordBuildCosts(std::string_view buildingConfigId);
  static void GetMissingBuildingReqs(std::string_view baseId, const BuildingConfig& config,
                                     std::vector<std::string>& missingBuildings,
                                     std::vector<std::int32_t>& buildingLevels);

  // ---- Slots for temporary items
  // Returns the slots that are still in use or paid for. Also empties the bought slots in the player's data whose item
  // has expired.
  static ConsumableBuffData CleanupConsumableData();
  static bool IsConsumableActive(const ActiveBuffSlot& buff);
  static bool IsSlotActive(const ActiveBuffSlotHC& buff);
  static bool HasConsumableData(const ActiveBuffSlot& buff);
  static bool CanInsertConsumable(std::int32_t slot, bool hc, const ConsumableBuffData& cbd);
  static bool CanBuySlot(std::int32_t slot, const ConsumableBuffData& cbd);
  static std::int32_t GetCurrentHcSlotCost(const ConsumableBuffData& cbd);

 private:
  static ::PlayerData& Record();

  static std::string lastFaction;
  static std::string lastName;
  static std::int64_t lastUID;
  static std::int32_t lastTimezone;
  // Total costs by id, for CanApplySpends. Kept between calls, so that long lists of cards don't allocate memory.
  static std::vector<std::pair<std::string_view, std::int64_t>> totalItemSpends;
};
