#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"

class CostButton;
struct CommanderConfig;
struct CommanderRankConfig;
struct CommanderTalentConfig;
struct CommanderTrainingConfig;
struct RequirementsCardData;

// Whether a talent can be raised.
enum class UpgradeTalentResult {
  Success,
  Fail_CommanderLocked,     // the player does not have the commander
  Fail_LevelLocked,         // the commander's level is too low
  Fail_RequiresBuyThrough,  // what is missing can be bought
  Fail_NoPathToPurchase,    // missing goods cannot be bought
  Fail_NoTalent,
  Fail_NoCommanderConfig,
  Fail_MaxedOut,
};

// The player's commanders and their upgrades. A `commanderId` is an id in the rules; an `instanceId` names a commander
// that the player owns, and a `talentIndex` is an index into CommanderConfig::talents. A rank below 0 means the current
// one. Main thread.
struct CommanderUtils {
  using Commander = std::shared_ptr<CommanderData>;
  static constexpr std::string_view ANY = "ANY";  // any talent

  // ---- Lookup
  static Commander GetCommanderData(std::string_view commanderId);  // null: not unlocked
  static bool IsCommanderUnlocked(std::string_view commanderId) { return GetCommanderData(commanderId) != nullptr; }
  static std::int32_t GetCommanderLevel(const CommanderData* commander) { return commander ? commander->level : -1; }
  static Commander GetHighestLevelCommander();  // or null
  static bool HasCommanderAtLevel(std::string_view commanderId, std::int32_t level);
  static std::int32_t GetHighestCommanderClassLevel(std::string_view classId);
  static std::vector<std::string_view> GetCommandersOfType(std::string_view classId);  // owned or not; ignores case
  static bool IsCommander(std::string_view id);
  static bool CanUseCommander(const CommanderConfig& config);  // whether it is visible and of the player's faction
  // Returns the commander whose shard the item is; empty if it is not a shard.
  static std::string_view GetShardCommanderId(std::string_view itemId);
  static std::string GetCommanderStory(std::string_view commanderId);
  static std::string GetCommanderRarity(const CommanderConfig& config);  // text in the color of the rarity
  static float GetHealthAsPercentage(const CommanderData& commander);    // 0 to 1; ignores a recovery that has ended

  // ---- Unlocking, ranks and training
  // Whether the player meets the requirements. Soft currency is only checked if `affordableWithoutHC` is set.
  static bool CanRankUpCommander(std::string_view commanderId, bool affordableWithoutHC);
  static bool CanTrainUpCommander(std::string_view commanderId, bool affordableWithoutHC);  // like CanRankUpCommander
  static bool CanUpgradeCommander(std::string_view commanderId, bool affordableWithoutHC) {
    return CanRankUpCommander(commanderId, affordableWithoutHC) ||
           CanTrainUpCommander(commanderId, affordableWithoutHC);
  }
  static bool CanUnlockCommander(std::string_view commanderId) {
    return !IsCommanderUnlocked(commanderId) && CanRankUpCommander(commanderId, /*affordableWithoutHC=*/false);
  }
  static const std::vector<RedeemerObject>* GetUnlockCosts(std::string_view commanderId);  // null: already unlocked
  static const RedeemerObject* GetShardCostForUnlock(std::string_view commanderId);        // null: already unlocked
  static const RedeemerObject* GetShardCostForUpgrade(std::string_view commanderId);       // null: locked, or top rank
  static std::string_view GetCommanderClosestToUnlock(std::string_view classId);           // or empty
  static std::string_view GetCommanderClosestToUpgrade(std::string_view classId);          // or empty

  // Upgrades the commander, or shows what is missing. The callback receives whether the upgrade took place.
  static void RankUp(const std::string& instanceId, const CommanderRankConfig& rank,
                     const Hux::Action<bool>& completed);
  static void TrainUp(const std::string& instanceId, const CommanderTrainingConfig& training,
                      const Hux::Action<bool>& completed);
  static void OnDeficitGoto(CostButton* button);  // leads the player to a source of the missing item
  static void GetRankAndTrainingRequirements(const CommanderRankConfig* rank, const CommanderTrainingConfig* training,
                                             std::vector<RequirementsCardData>& rankRequirements,
                                             std::vector<RequirementsCardData>& trainingRequirements);

  // ---- Talents
  static bool CommanderValidForTalent(const CommanderData& commander, std::string_view talentId, std::int32_t rank);
  static UpgradeTalentResult CanUpgradeTalent(std::string_view commanderId, std::int32_t talentIndex,
                                              std::int32_t rank = -1);
  // Raises the talent by one rank for the costs in `row`. The callback receives whether that worked.
  static void TalentUp(const CommanderConfig& config, const CommanderTalentConfig& row, std::int32_t talentIndex,
                       std::int32_t currentRank, const Hux::Action<bool>& completed, bool needsBuy);
  static bool ShouldBadgeTalent(std::string_view commanderId, std::int32_t talentIndex, std::int32_t rank = -1);
  static bool ShouldBadgeAnyTalent(std::string_view commanderId);
  static bool CanImproveCommander(std::string_view commanderId) {  // by rank, training or talent
    return CanUpgradeCommander(commanderId, /*affordableWithoutHC=*/false) || ShouldBadgeAnyTalent(commanderId);
  }
  // Whether the player has bought the talent up to this level. `skillId` may be ANY. If several commanders have the
  // talent, the first one decides.
  static bool HasCommanderSkillAtLevel(std::string_view skillId, std::int32_t level);
  // Returns the level to which the player has bought the talent. `skillId` may be ANY. If several commanders have the
  // talent, the first one decides.
  static std::int32_t GetCommanderSkillHighestLevel(std::string_view skillId);
};
