#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/core/runtime/Action.h"
#include "client/rules/ave/AvEData.h"
#include "client/rules/ave/AvERules.h"
#include "client/rules/data/AvERows.h"
#include "client/world/data/HexGrid.h"

struct AvEState;
struct CommanderData;
namespace engine {
class SceneObject;
}
namespace SocialActivity {
class Channel;
}

// The icon over an island with something to collect.
enum class AvEPickType {
  None,
  ClearRewardOptions,
  ClearClaimableReward,
  ClearRewardAllUnitsBuff,
  ClearRewardTowerBuff,
  CrateWithActionPoints,
  CrateWithTroopUnlocks,
  CrateRewardOptions
};

// Queries about the mode that the members of an alliance play together. A lookup without a result returns null, an
// empty string or -1. Pointers to configuration rows stay valid until the client exits; pointers to parts of a run or a
// map, as long as the run or map itself. Rules that client and backend share are in AvERules.
struct AvEUtils {
  using RelevantLocalData = AvE::RelevantLocalData;
  using Run = std::shared_ptr<AvE::AvEData>;
  using CommanderInfos = std::vector<ArmySelect::CommanderInfo>;
  using Redeemers = std::vector<RedeemerObject>;

  // ==== Look-ups: AvEUtilsLookups.cpp

  // ---- Participants
  static const AvE::InstanceParticipantData* GetParticipant(const AvE::InstanceData& instance, std::int64_t uid);
  static AvE::InstanceParticipantData* GetParticipant(AvE::InstanceData& instance, std::int64_t uid);
  static const AvE::AvEParticipantData* GetParticipant(const AvE::AvEData& run, std::int64_t uid);
  static bool IsParticipating(const AvE::AvEData& run, std::int64_t uid) { return GetParticipant(run, uid) != nullptr; }
  static bool IsLocalPlayerParticipating(const AvE::InstanceData& instance);
  static bool IsLocalPlayerParticipating(const AvE::AvEData& run);
  static bool IsLocalPlayerParticipating(const AvE::AvEData& run, std::string_view instanceId);
  static std::string GetInstanceIdWithLocalParticipant(const AvE::AvEData& run);  // empty: not in any squad
  static const AvE::ParticipantResultsData* GetLocalUserResults(const AvE::AvEData& run);
  static AvE::ParticipantResultsData* GetLocalUserResults(AvE::AvEData& run);

  // ---- Islands and their positions
  static const AvE::NodeData* GetNode(const AvE::InstanceData& instance, std::int32_t id) {
    return instance.FindNode(id);
  }
  static AvE::NodeData* GetNode(AvE::InstanceData& instance, std::int32_t id) { return instance.FindNode(id); }
  static const AvE::NodeData* GetNode(const AvE::InstanceData& instance, HexPos pos) { return instance.NodeAt(pos); }
  static AvE::NodeData* GetNode(AvE::InstanceData& instance, HexPos pos) { return instance.NodeAt(pos); }
  static const AvE::NodeData* FindStartNode(const AvE::InstanceData& instance) { return AvERules::FindStart(instance); }
  static constexpr float kAvEWorldScale = 5;  // size of a hex, relative to a hex on the continent
  static engine::Vector3 HexToWorld(HexPos hex) { return HexGrid::HexToWorld(hex) * kAvEWorldScale; }

  // ---- Configuration rows, by a run's difficulty
  static const AvE::AvETypeConfig* GetConfig(std::string_view aveConfigId);
  static std::string GetAvEType(std::string_view aveConfigId);
  static const AvE::AvEDifficultyConfig* GetDifficultyConfig(std::string_view aveConfigId);
  static const AvENPCConfig* GetNPCConfig(std::string_view npcId);
  static const AvENPCConfig* GetEliteConfig(std::string_view aveConfigId, std::string_view commanderId);

  // ---- Bosses
  static std::int32_t GetClearedBossCount(const AvE::InstanceData& instance) { return instance.killedBosses; }
  static std::int32_t GetClearedBossCount(const AvE::AvEData& run) { return run.killedBosses; }
  static std::int32_t GetClearedBossCount(const std::vector<std::shared_ptr<AvE::InstanceData>>& instances);
  static std::int32_t GetClearedBossCount(const AvE::AvEData& run, std::string_view instanceId);
  static std::int32_t GetInstanceBossCount(const AvE::InstanceData& instance);
  static std::int32_t GetInstanceBossCount(std::string_view aveConfigId);
  static std::int32_t GetTotalBossCount(const AvE::AvEData& run);
  static std::int32_t GetTotalBossCount(const AvE::AvEDifficultyConfig& difficulty);

  // ---- Unlocking the mode
  static bool IsFeatureUnlocked();
  static std::string FeatureLockText();  // tells players how to unlock the mode

  // ==== Action points and time: AvEUtilsActions.cpp

  // Without a participant, returns the points of a player who joined at the start.
  static std::int32_t GetAvailableActions(const AvE::AvEData& run, const AvE::AvEParticipantData* participant);
  // Returns the time when all of the local player's action points will be available again; -1 if they already are.
  static std::int32_t GetFullAPTS(const AvE::AvEData& run);
  static std::int32_t GetTimeTillNextAction(const AvE::InstanceData& instance);
  static std::int32_t GetTimeTillNextAction(const AvE::AvEData& run);
  static std::int32_t GetPreviewActionCount(const AvE::InstanceData& instance);
  // Offers `amount` action points for sale. The callback is called only after a successful purchase.
  static void ShowNoActionPointsModal(const AvE::InstanceData& instance, std::int32_t amount,
                                      const Hux::Action<>& onBuyConfirmed = {});
  // Returns the time of the last event before `currentTS` (direction -1), or of the next one after it (1). If there is
  // none, returns the lowest or highest possible number.
  static std::int32_t GetNextNodeEventTS(const AvE::InstanceData* instance, std::int32_t currentTS,
                                         std::int32_t direction);
  static std::int32_t GetNextNodeEventTS(std::int32_t currentTS, const AvE::NodeData& node, std::int32_t direction,
                                         std::int32_t bestTS);
  static std::int32_t GetNextNodeEventTS(std::int32_t currentTS, std::int32_t nodeEventTS, std::int32_t direction,
                                         std::int32_t bestTS);
  static bool WasTowerClearedAtTS(const AvE::InstanceData& instance, std::int32_t ts);

  // ==== Runs, squads and permissions: AvEUtilsParticipants.cpp

  static std::int32_t GetParticipantCount(const AvE::AvEData& run, std::string_view instanceId);
  static std::int32_t GetParticipantCount(const std::vector<std::shared_ptr<AvE::InstanceData>>& instances);
  static std::int32_t GetMaxInstanceParticipantCount(std::string_view aveConfigId);
  static std::int32_t GetMaxParticipantCount(std::string_view aveConfigId);
  static bool IsFull(const AvE::AvEData& run, std::string_view instanceId);
  static bool IsFull(const AvE::AvEData& run);
  static std::vector<AvE::AvEParticipantData> GetParticipantList(const AvE::AvEData& run,
                                                                 std::string_view instanceId = {});  // empty: all
  static std::string GetFirstOpenInstanceId(const AvE::AvEData& run);
  static RelevantLocalData GetRelevantLocalData();
  static bool IsModeActive();                                   // whether a map is on display
  static std::string ActiveInstanceId();                        // the map on display
  static AvE::InstanceParticipantData* GetActiveParticipant();  // local player on the shown map; null: only visiting
  static std::vector<Run> GetResolvedAvEs();                    // sorted by start time
  static Run GetMostRecentAvE();                                // the latest resolved run
  static std::int32_t GetUserRank(const AvE::AvEData& run, std::int64_t uid);  // from 1
  // Returns a negative number if `a` has the higher score.
  static std::int32_t CompareScores(const AvE::AvEParticipantData& a, const AvE::AvEParticipantData& b);
  static bool HasPermissionToStart();
  static bool ShouldShowJoinHint();
  static std::shared_ptr<SocialActivity::Channel> GetAvEChatChannel(std::string_view instanceId);
  static std::string GetSquarePlayerProfilePicture(std::string_view radialSprite);

  // ==== The map: AvEUtilsMap.cpp

  static bool IsNodeInRange(const AvE::InstanceData& instance, HexPos playerPos, HexPos destinationPos);
  static void UpdateOpenNodeMap(const AvE::InstanceData& instance, WorldShared::HexGrid<std::uint8_t>& openNodeMap);
  static engine::Vector3 UpdateNodePositionAndRotation(const AvE::VariationData& variation, engine::SceneObject& object,
                                                       bool isTower);
  // Returns the status on display, which may be an earlier one during a replay.
  static AvE::NodeStatus GetNodeStatus(const AvE::NodeData& node);
  static const AvE::NodeData* FindBossNode(const AvE::InstanceData& instance, std::string_view commanderId);
  static const AvE::NodeData* GetNearestCombatNode();  // despite its name, the first in the shown map's list
  static std::int32_t GetFirstAvailableNPCIndex(const AvE::NodeData& node);
  static std::int32_t GetFirstNonClearedNPCIndex(const AvE::NodeData& node);
  static std::int32_t GetLastClearedNPCIndex(const AvE::NodeData& node);
  static std::string GetFirstCombatId(const AvE::NodeData& node);
  static const AvE::NPCData* GetFirstInCombatNPC(const AvE::NodeData& node);
  static bool IsCleared(const AvE::NodeData& node);
  static bool HasLogEntries(const AvE::NodeData& node);
  static std::string GetFactionForNode(const AvE::NodeData& node);
  static std::string GetIslandPrefab(const AvE::NodeData& node);
  static std::string GetNodePrefab(std::string_view aveConfigId, const AvE::NodeData& node);
  static std::int32_t GetBossIndex(std::string_view aveConfigId, std::string_view commanderId);

  // ==== Difficulties and armies: AvEUtilsPower.cpp

  static std::int32_t GetDifficultyIndex(const AvE::AvEDifficultyConfig& difficulty);
  static const AvE::AvEDifficultyConfig* GetPreviousDifficulty(const AvE::AvEDifficultyConfig& difficulty);
  static bool IsDifficultyUnlocked(const AvE::AvEDifficultyConfig& difficulty);
  static std::int32_t GetMaxClearedDifficultyIndex(std::string_view aveType);
  static std::int32_t GetNextEnabledDifficultyIndex(std::string_view aveType, std::int32_t currentIndex);
  static std::int32_t GetPrevEnabledDifficultyIndex(std::string_view aveType, std::int32_t currentIndex);
  static const AvE::AvEDifficultyConfig* GetSuggestedDifficulty(std::string_view aveType);
  static const AvE::AvEDifficultyConfig* GetSuggestedDifficulty();  // suggestion for the first type that has one
  static std::int32_t CalculateArmyPower(const AvE::NodeData& node, const AvENPCConfig& npc,
                                         const AvE::AvEDifficultyConfig& difficulty);
  static std::int32_t CalcMinEnemyArmyPower(const AvE::AvEDifficultyConfig& difficulty);
  static std::int32_t GetLocalArmyPower(const AvE::InstanceData& instance, std::string_view commanderId);
  static std::int32_t CalcPotentionalArmyPower(const AvE::InstanceData& instance);
  static std::int32_t GetLocalPlayerInitialArmyPowerWithRecomendedCommander(const AvE::AvEDifficultyConfig& difficulty);

  // ==== Commanders, decks and buffs: AvEUtilsCommanders.cpp

  static constexpr std::string_view kAvEDeckId = "AvE";
  static constexpr std::string_view kDefaultCommanderTehlani = "warrior_16";
  static constexpr std::string_view kDefaultCommanderKovant = "military_16";

  static std::vector<std::string> GetDeck(const AvE::InstanceParticipantData& participant,
                                          std::string_view commanderId);
  static float GetCommanderHealth(const AvE::InstanceParticipantData& participant, std::string_view commanderId);
  static void SetCommanderHealth(AvE::InstanceParticipantData& participant, std::string_view commanderId, float health);
  static bool IsCommanderAllowed(const AvE::AvEDifficultyConfig& difficulty, std::string_view commanderId);
  static CommanderInfos GetValidCommanders(const AvE::AvEDifficultyConfig& difficulty);
  static std::string GetBestCommanderId(const AvE::InstanceData& instance);
  static std::string GetBestCommanderId(const AvE::InstanceData& instance,
                                        const AvE::InstanceParticipantData& participant);
  // These functions describe the player's units in a run, or outside of runs if `instance` is null.
  static bool DoesLocalPlayerHaveUnitUnlocked(const AvE::InstanceData* instance, std::string_view unitId);
  static std::int32_t GetLocalPlayerBaseUnitLevel(const AvE::InstanceData* instance, std::string_view unitId);
  static std::int32_t GetLocalPlayerBuff(const AvE::InstanceData* instance, std::string_view unitId);  // in levels
  static Table<std::int32_t> GetBuffsByFilterId(const AvE::InstanceData& instance);
  static std::int32_t GetBuffFeatureTroopCount(const ::CommanderData& commander, std::string_view aveConfigId);
  static std::vector<std::string> GetFeaturedUnitsForLocalPlayer(const AvE::AvEDifficultyConfig& difficulty);
  static ArmySelect::TargetInfo GetAvETargetInfo(const AvE::InstanceData& instance);
  static void ShowFeaturedTroops(const std::string& aveConfigId);

  // ==== Rewards and results: AvEUtilsRewards.cpp

  static AvERules::Tiers GetRewardTiers(std::string_view aveConfigId);  // the lowest first
  static std::int32_t GetRewardTier(const AvE::AvEData& run);           // the first tier is 1; 0: none reached yet
  static std::int32_t GetNextRewardTier(const AvE::AvEData& run);
  static Redeemers GetBracketBasedRewards(const Redeemers& rewards, const AvE::RewardBracketConfig& bracket) {
    return AvERules::BracketBasedRewards(rewards, bracket);
  }
  static bool HasFirstTimeRewards(std::string_view aveConfigId);
  static const Redeemers& GetFirstTimeRewards(std::string_view aveConfigId, std::int32_t minProgress);
  static bool HasEarnedFirstTimeRewards(std::string_view aveConfigId, std::int32_t minProgress);
  static bool HasEarnedAllFirstTimeRewards(std::string_view aveConfigId);
  static std::int32_t GetTotalTeamRewardEarned(std::string_view aveConfigId, std::int32_t teamProgress,
                                               std::string_view itemId);
  static void ShowRewards(const std::string& aveConfigId);

  // ---- Rewards of an island, for the local player
  static bool HasLocalPlayerClaimedRewards(const AvE::NodeData& node);
  static bool HasLocalPlayerClaimedRewards(const AvE::NPCData& npc);
  static std::vector<AvE::RewardData> GetRewards(const AvE::NodeData& node);  // unclaimed rewards
  static bool HasRewards(const AvE::NodeData& node, AvE::RewardType type, std::string_view id = {});
  static bool HasRewards(const AvE::NodeData& node, std::int32_t rewardTypeFlags, std::string_view id = {});
  static bool HasRewwardsOfType(const std::vector<AvE::RewardData>& rewards, std::int32_t rewardTypeFlags,
                                std::string_view id = {});
  static void MarkClaimed(AvE::NodeData& node);
  static void MarkClaimed(std::vector<std::int64_t>& claimed);
  static Redeemers RewardsAsRedeemers(const std::vector<AvE::RewardData>& rewards);
  static bool HasRewardOptions(const AvE::NodeData& node);
  static const std::vector<AvE::RewardOptionData>* GetRewardOptionsForLocalPlayer(const AvE::NodeData& node);
  static AvEPickType GetPickType(const AvE::NodeData& node);
  static std::optional<HexPos> FindCombatRewardOptionsForLocalPlayer(const AvE::InstanceData& instance);

  // ---- Rewards of a run
  static bool HasUnclaimedRewardsForLocalUser(const AvE::AvEData& run);
  static std::int32_t GetLocalUserUnclaimedAvERewardCount();
  static Run GetMostRecentNonViewedAvEWithRewardsForLocalUser();

  // ==== Stored progress and status texts: AvEUtilsMemory.cpp

  static const std::map<std::string, std::string, std::less<>> nodeLabelLookup;  // text ids, by name of NodeType
  static constexpr std::string_view kAvEViewPrefKey = "ave_viewed";

  static std::string LastInstnaceIdKey();
  static std::string LastObservedTSKey();
  static void SetLastObservedTS(const std::string& instanceId, std::int32_t observedTS);
  static std::int32_t GetLastObservedTS(const AvE::InstanceData& instance);
  static void ResetLastObservedTS();
  // Whether there are events that the player has not seen.
  static bool ShouldShowReplay(const AvE::InstanceData& instance);
  static void MarkAvEViewed(const AvE::AvEData& run);
  static std::string GetViewStateTitle(const AvEState& state);
  static std::string GetViewStateSubtitle(const AvEState& state);
};
