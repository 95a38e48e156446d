#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/WorldRules.h"

class BalanceDataFacade;
class WorldRulesIndexer;

// Access to the rules that the client shares with the world server. Unless noted otherwise, lookups return null for an
// empty or unknown id. Rows stay valid until the end of the run, and any thread may read them. Lists have the order of
// the rules' files.
class WorldRulesFacade {
 public:
  WorldRulesFacade();                         // with empty rules
  static const WorldRulesFacade& Instance();  // see GameData

  // Throws if rows contradict each other.
  void Init(const WorldRules& rulesData, const BalanceDataFacade& balance);
  void Init(const WorldRules& rulesData, std::shared_ptr<const WorldRulesIndexer> rulesIndexer);
  bool IsReady() const { return worldRulesIndexer != nullptr; }

  const WorldRules* worldRules;
  std::shared_ptr<const WorldRulesIndexer> worldRulesIndexer;  // null before Init

  // ---- Items
  const Item* GetItemConfig(std::string_view itemId) const;
  Item::ItemType GetItemType(std::string_view itemId) const;  // None for an unknown id
  const std::vector<const Item*>& GetAllItemConfigs() const { return allItemConfigsCache; }
  const ConsumableConfigData* GetConsumableConfigData(std::string_view configId) const;
  const UnlocksConfig* GetUnlocksConfig(std::string_view id) const;

  // ---- Commanders
  const CommanderConfig* GetCommanderConfig(std::string_view id) const;
  const CommanderClassConfig* GetCommanderClassConfig(std::string_view id) const;
  // Returns the stats that all commanders of this class and rarity have at that level.
  const CommanderLevelConfig* GetCommanderLevelConfig(std::string_view classId, std::int32_t rarity,
                                                      std::int32_t level) const;
  const CommanderLevelConfig* GetCommanderLevelConfig(std::string_view commanderId, std::int32_t level) const;
  float GetCommanderStat(std::string_view commanderId, std::int32_t level, std::string_view statID) const;  // 0: none
  const CommanderRankConfig* GetCommanderRankConfig(std::string_view commanderId, std::int32_t level) const;
  const CommanderTrainingConfig* GetCommanderTrainingConfig(std::string_view commanderId, std::int32_t level) const;
  std::vector<const StartingArmyConfig*> GetStartingArmyForTemplate(std::string_view templateId,
                                                                    std::string_view faction) const;
  const StartingArmyConfig* GetStartingArmyWithCommanderId(std::string_view commanderId) const;  // throws if missing

  // ---- Alliances
  static int AllianceSorter(std::string_view a, std::string_view b);        // by level; negative if `a` comes first
  const AllianceConfig* GetAllianceConfigForXP(std::int32_t xp) const;      // throws if there are no levels
  const AllianceConfig* GetAllianceConfigForLevel(std::int32_t lvl) const;  // the highest level if `lvl` is unknown
  std::int32_t GetMaxRallySize() const;                                     // throws if there are no levels

  // ---- Sacred sites
  const SSConfig* GetSSConfig(std::string_view configId) const;
  // Treats levels above the last one like the last. Throws for a negative level.
  std::int32_t GetSacredSiteRallyXPForLevel(std::int32_t level) const;
  std::int32_t GetControlPointLvForXP(std::int32_t xp) const;  // throws if `xp` is negative

  // ---- Rallies
  // Returns the level of the commons that unlocks rallies to harvest. Throws if the unlock's row has none.
  std::int32_t GetUnlockLevelForRallyHarvest(std::string_view faction) const;
  // Returns the level of the commons that unlocks rallies against the computer. Throws if the unlock's row has none.
  std::int32_t GetUnlockLevelForNPCRally() const;

  // ---- The map and its events
  const WorldGenConfig* GetWorldGenConfig(std::string_view id) const;
  const WorldHarvestableConfig* GetWorldHarvestableConfig(std::string_view harvestableId) const;
  const ChallengesConfig* GetChallengeConfig(std::string_view questId) const;

 private:
  std::int32_t GetCommonsLevel(std::string_view unlock, std::string_view faction) const;

  std::vector<const Item*> allItemConfigsCache;
};
