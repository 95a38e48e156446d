#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/core/runtime/Action.h"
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
  Fail_CommanderLocked,    // the player does not have the commander
  Fail_LevelLocked,        // whose level is too low
  Fail_RequiresBuyThrough, // what is missing can be bought
  Fail_NoPathToPurchase,   // or cannot
  Fail_NoTalent,
  Fail_NoCommanderConfig,
  Fail_MaxedOut,
};

// What the player's commanders are, and what he can make of them. Ids are those of the rules' rows, unless they are
// said to be of an instance: a commander whom the player owns. A rank below 0 means the present one. Main thread.
struct CommanderUtils {
  using Commander = std::shared_ptr<CommanderData>;
  static constexpr std::string_view ANY = "ANY";  // each talent

  // ---- Which there are
  static Commander GetCommanderData(std::string_view commanderId);  // null for one whom the player does not have
  static bool IsCommanderUnlocked(std::string_view commanderId) { return GetCommanderData(commanderId) != nullptr; }
  static std::int32_t GetCommanderLevel(const CommanderData* commander) { return commander ? commander->level : -1; }
  static Commander GetHighestLevelCommander();  // or null
  static bool HasCommanderAtLevel(std::string_view commanderId, std::int32_t level);
  static std::int32_t GetHighestCommanderClassLevel(std::string_view classId);
  static std::vector<std::string_view> GetCommandersOfType(std::string_view classId);  // of the rules, in any case
  static bool IsCommander(std::string_view id);
  static bool CanUseCommander(const CommanderConfig& config);  // he is one of the player's faction
  // The commander that an item is a shard of; empty when it is none.
  static std::string_view GetShardCommanderId(std::string_view itemId);
  static std::string GetCommanderStory(std::string_view commanderId);
  static std::string GetCommanderRarity(const CommanderConfig& config);  // in its colour
  static float GetHealthAsPercentage(const CommanderData& commander);    // of 1; a recovery does not go on by this

  // ---- Unlocking, ranks and training. Soft currency counts only where all must be affordable without "hc".
  static bool CanRankUpCommander(std::string_view commanderId, bool affordableWithoutHC);
  static bool CanTrainUpCommander(std::string_view commanderId, bool affordableWithoutHC);
  static bool CanUpgradeCommander(std::string_view commanderId, bool affordableWithoutHC) {
    return CanRankUpCommander(commanderId, affordableWithoutHC) || CanTrainUpCommander(commanderId, affordableWithoutHC);
  }
  static bool CanUnlockCommander(std::string_view commanderId) {
    return !IsCommanderUnlocked(commanderId) && CanRankUpCommander(commanderId, false);
  }
  static const std::vector<RedeemerObject>* GetUnlockCosts(std::string_view commanderId);  // null: he is there
  static const RedeemerObject* GetShardCostForUnlock(std::string_view commanderId);        // likewise
  static const RedeemerObject* GetShardCostForUpgrade(std::string_view commanderId);       // null: he is not there
  static std::string_view GetCommanderClosestToUnlock(std::string_view classId);           // or empty
  static std::string_view GetCommanderClosestToUpgrade(std::string_view classId);          // likewise

  // Either raises him, or shows what is missing. The callback hears whether it came to that.
  static void RankUp(const std::string& instanceId, const CommanderRankConfig& rank, const Hux::Action<bool>& completed);
  static void TrainUp(const std::string& instanceId, const CommanderTrainingConfig& training,
                      const Hux::Action<bool>& completed);
  static void OnDeficitGoto(CostButton* button);  // leads to more of it
  static void GetRankAndTrainingRequirements(const CommanderRankConfig* rank, const CommanderTrainingConfig* training,
                                             std::vector<RequirementsCardData>& rankRequirements,
                                             std::vector<RequirementsCardData>& trainingRequirements);

  // ---- Talents, by their numbers in the commander's row
  static bool CommanderValidForTalent(const CommanderData& commander, std::string_view talentId, std::int32_t rank);
  static UpgradeTalentResult CanUpgradeTalent(std::string_view commanderId, std::int32_t talentIndex,
                                              std::int32_t rank = -1);
  // Raises it by a rank, which `row` has the price of. The callback hears whether it came to that.
  static void TalentUp(const CommanderConfig& config, const CommanderTalentConfig& row, std::int32_t talentIndex,
                       std::int32_t currentRank, const Hux::Action<bool>& completed, bool needsBuy);
  static bool ShouldBadgeTalent(std::string_view commanderId, std::int32_t talentIndex, std::int32_t rank = -1);
  static bool ShouldBadgeAnyTalent(std::string_view commanderId);
  static bool CanImproveCommander(std::string_view commanderId) {  // his level, his rank or a talent
    return CanUpgradeCommander(commanderId, false) || ShouldBadgeAnyTalent(commanderId);
  }
  // Of talents that were bought, by id or ANY. The first commander who has it decides.
  static bool HasCommanderSkillAtLevel(std::string_view skillId, std::int32_t level);
  static std::int32_t GetCommanderSkillHighestLevel(std::string_view skillId);
};
