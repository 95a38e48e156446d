#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"

struct QuestData;
struct QuestLog;
struct QuestsConfig;

// The kinds of battles that quests count, named after their counters.
enum class QuestCombatType { DoCombat, WinCombat, NPCCombat, WinNPCCombat, PvPCombat, WinPvPCombat };

// The player's quests: active ones, their progress, and available ones. Functions that take a log expect the current
// one, LocalPlayerUtils::QuestLog(), which throws before the player's record has arrived. Progress depends on what the
// player has now, so a fulfilled quest can become unfulfilled again. Main thread.
struct QuestUtils {
  // ---- Quest types, as in the rules
  static constexpr std::string_view TYPE_KILL = "Kill", TYPE_WM_HARVEST = "WMHarvest",
                                    TYPE_NPC_RESOURCE_FIGHT = "FightForRSS", TYPE_PVP_HARVEST = "WMHarvestPVP",
                                    TYPE_START_RALLY = "StartRally", TYPE_TRADE = "Trade",
                                    TYPE_PURCHASE_FROM_STORE = "Store", TYPE_START_CRAFT = "StartCraft",
                                    TYPE_COMMANDER_CLASS = "CommanderClass", TYPE_COLLECT = "Collect",
                                    TYPE_FIND = "Find", TYPE_COLLECT_BURN = "CollectAndBurn", TYPE_UNIT_LEVEL = "Unit",
                                    TYPE_BUILDING_LEVEL = "Building", TYPE_BUILDING_COUNT = "BuildingCount",
                                    TYPE_BUILDING_TYPE_UPGRADE = "BuildingTypeUpgrade",
                                    TYPE_COMMANDER_LEVEL = "Commander",
                                    TYPE_COMMANDER_CLASS_LEVEL = "CommanderClassLevel",
                                    TYPE_COMMANDER_SKILL_LEVEL = "CommanderSkill", TYPE_OTA_PROGRESS = "OTAProgress",
                                    TYPE_OTA_PROGRESS_HOVER = "OTAProgressHover", TYPE_CAMPAIGN_NODE = "Campaign",
                                    TYPE_UNLOCK_MARCH_SLOT = "UnlockMarchSlot", TYPE_REQUEST_ITEM = "RequestItem";
  // ---- Special items of requirements
  static constexpr std::string_view TRADE_ANY_ITEM = "ANY", UNIT_ANY = "ANY", BUILDING_ANY = "ANY", QUEST_ANY = "ANY",
                                    WM_HARVEST_ANY = "ANY", HARVEST_ANY = "HarvestAny", HUNT_ANY = "HuntAny",
                                    GATHER_ANY = "GatherAny", MINE_ANY = "MineAny", RESEARCH_ANY = "ResearchAny",
                                    ANY_RALLY = "AnyRally", HUNT_RALLY = "HuntRally", GATHER_RALLY = "GatherRally",
                                    MINE_RALLY = "MineRally", RESEARCH_RALLY = "ResearchRally",
                                    ATTACK_RALLY = "AttackRally";
  // Returns the localization id of the text before a requirement's numbers, by its type or one of the special items;
  // may be empty.
  static std::string_view QuestFindLocDict(std::string_view typeOrItem);

  static const QuestsConfig* ConfigOf(std::string_view questId);  // the row for the player's faction, or null

  // ---- Quest log
  static bool IsQuestActive(const QuestLog& questLog, std::string_view questId);
  static bool IsQuestAccepted(const QuestLog& questLog, std::string_view questId);
  static bool IsQuestCompleted(const QuestLog& questLog, std::string_view questId);  // whether completed at least once
  static QuestData* GetActiveQuestData(QuestLog& questLog, std::string_view questId);                    // or null
  static const QuestData* GetActiveQuestData(const QuestLog& questLog, std::string_view questId);        // or null
  static const QuestData* GetQuestWithItemRequirement(const QuestLog& questLog, std::string_view item);  // or null
  static std::string GetQuestIdForQuestGiver(const QuestLog& questLog, std::string_view giverId);  // empty: no quest

  // Adds an active quest. Returns null and changes nothing if the quest is already active, or unknown to the rules of
  // the player's faction.
  static QuestData* AddQuest(QuestLog& questLog, std::string_view questId, std::string_view giverId,
                             std::int64_t nowMS);
  static void SetQuestAccepted(QuestLog& questLog, std::string_view questId);
  static void CompleteQuest(QuestLog& questLog, std::string_view questId);  // also completes its twin quest
  static void RemoveActiveQuest(QuestLog& questLog, std::string_view questId);
  static void IncrementCompletionData(QuestLog& questLog, std::string_view questId);
  static void RefreshQuestUpdateTimestamp(QuestLog& questLog);
  static void UpdateRequirements(QuestLog& questLog, std::string_view beastId, std::int32_t killCount);
  static void UpdateCombatRequirement(QuestLog& questLog, QuestCombatType type, std::int32_t killCount);

  // ---- Progress
  static bool IsQuestFulfilled(const QuestData& quest);                              // ignores sub-quests
  static bool IsQuestFulfilled(const QuestLog& questLog, std::string_view questId);  // includes sub-quests
  static bool AreSubQuestsFulfilled(const QuestLog& questLog, std::string_view questId);
  static bool IsMainQuestFulfilled(const QuestLog& questLog, std::string_view questId);
  static bool HasSubQuests(const QuestLog& questLog, std::string_view questId);
  static bool IsSubQuestActive(const QuestLog& questLog, std::string_view questId);  // checks only the first sub-quest
  static bool IsCollectQuestRequirementFulfilled(QuestData& quest, std::size_t reqIndex);
  static std::int32_t GetQuestItemProgress(const QuestsConfig* config, const QuestData* quest, std::size_t itemNum);
  static std::int32_t GetSumLevelsOfBuildingClass(std::string_view buildingClass);
  static std::int32_t GetNumActiveBaseQuestsCompleted(const QuestLog& questLog);

  // ---- Available quests
  static bool CanStartQuest(const QuestLog& questLog, std::string_view questId);
  static std::vector<std::string> GetAvailableQuests(const QuestLog& questLog, std::string_view giverId);
  // Returns the available quest after the giver's last one; if there is none, the giver's first available quest. Empty
  // if none is available.
  static std::string GetNextAvailableQuest(const QuestLog& questLog, std::string_view giverId);
  static const QuestData* GetNextActive();  // returns the active quest of the first giver who has one; or null

  // ---- Progress events
  // Receives the quest's id, the requirement, its current value (0: read the quest's counter) and the increase.
  static inline Hux::Action<const std::string&, const std::string&, std::int32_t, std::int32_t> OnQuestProgress;
  // Raises OnQuestProgress. Does not change any counter.
  static void DispatchQuestProgress(const std::string& questId, const std::string& reqName, std::int32_t requirementVal,
                                    std::int32_t delta);
  // Raises OnQuestProgress for the first active quest that asks for this building.
  static void GiveBuildingQuestCredit(std::string_view buildingType, std::string_view buildingClass,
                                      std::int32_t buildingLevel);
  static void GiveCampaignQuestCredit(std::string_view nid);
  static void GiveUnitQuestCredit(std::string_view unit, std::int32_t unitLevel);
  static void GiveCommanderQuestCredit(std::string_view commanderId, std::int32_t level);
  static void GiveRequestItemCredit();

 private:
  static std::int32_t GetReachedValue(std::string_view type, std::string_view item);
  static void GiveLevelCredit(std::string_view type, std::string_view item, std::int32_t level);
};
