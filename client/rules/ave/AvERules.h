#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/rules/data/AvERows.h"

// Calculations for AvE, the islands that an alliance raids. Client and backend must agree on them. Times are in
// seconds.
struct AvERules {
  using Info = AvE::Info;
  using Difficulty = AvE::AvEDifficultyConfig;

  // ---- Type of a run
  struct Kind {
    const std::string* name = nullptr;  // its key in Info::aveTypes
    const AvE::AvETypeConfig* type = nullptr;
    const Difficulty* difficulty = nullptr;
    std::int32_t index = -1;  // of the difficulty in the type's list
    explicit operator bool() const { return difficulty != nullptr; }
  };
  // Returns the first type that lists the difficulty `aveConfigId`, or an empty Kind.
  static Kind FindKind(const Info& info, std::string_view aveConfigId);

  // ---- Action points
  // Returns the points that the player can spend: points that refill with time up to a maximum, plus points that were
  // bought or won. Without a participant, returns the points of somebody who joined at the start. Can be negative
  // before the start.
  static std::int32_t AvailableActions(const Info& info, const AvE::AvEData& run,
                                       const AvE::AvEParticipantData* participant, std::int32_t now);
  // Returns when action points will be back at the maximum; -1 if they already are.
  static std::int32_t ActionsFullTime(const Info& info, const AvE::AvEData& run,
                                      const AvE::AvEParticipantData* participant, std::int32_t now);
  static std::int32_t TimeTillNextAction(const Info& info, std::int32_t startTS, std::int32_t now);  // at least 1
  // Returns when points begin to refill in a run that starts at `startTS`. This is earlier than the start, so that
  // players have their initial points by then.
  static std::int32_t FirstActionPointTS(const Info& info, std::int32_t startTS);
  // Spends refilled points first. Returns false and changes nothing if there are too few.
  static bool SpendActions(const Info& info, const AvE::AvEData& run, AvE::AvEParticipantData& participant,
                           std::int32_t count, std::int32_t now);
  // Returns the price of `amount` more points for a player who has bought `purchased`; nullopt if fewer are for sale.
  static std::optional<std::int64_t> PriceOfActions(const Info& info, std::int32_t purchased, std::int32_t amount);

  // ---- Islands
  // Whether attacking `to` from `from` takes one action, not two. From the start island, every island is in range.
  static bool IsInRange(const AvE::InstanceData& instance, const Difficulty* difficulty, HexPos from, HexPos to);
  static std::int32_t ActionsToAttack(bool isInRange) { return isInRange ? 1 : 2; }
  static const AvE::NodeData* FindStart(const AvE::InstanceData& instance);  // null if there is none
  // Returns the islands to which paths lead from `node`.
  static std::vector<AvE::NodeData*> LinkedNodes(AvE::InstanceData& instance, const AvE::NodeData& node);
  // Marks an island as won. Its neighbors can then be attacked, and the islands behind them are revealed. A tower or a
  // CombatPathReveal island also reveals the islands around it. The timestamps of these steps are a second apart, so
  // that replays show them one after the other.
  static void MarkCleared(const Info& info, AvE::InstanceData& instance, AvE::NodeData& node, std::int32_t now);

  // ---- Rewards
  using Tiers = std::vector<const AvERewardConfig*>;
  static Tiers RewardTiers(const Table<AvERewardConfig>& rewards, std::string_view aveConfigId);  // the lowest first
  static std::int32_t RewardTier(const Tiers& tiers, std::int32_t killedBosses);      // from 1; 0: no tier fits
  static std::int32_t NextRewardTier(const Tiers& tiers, std::int32_t killedBosses);  // -1: no higher tier
  // Returns null if there are none.
  static const AvERewardConfig* FirstTimeRewards(const Table<AvERewardConfig>& rewards, std::string_view aveConfigId,
                                                 std::int32_t minProgress);
  // Returns the members by score, best first; ties go to the lower uid.
  static std::vector<const AvE::AvEParticipantData*> Ranking(const AvE::AvEData& run);
  static std::int32_t RankOf(const AvE::AvEData& run, std::int64_t uid);  // from 1; -1: does not take part
  // Returns null if no bracket has that rank. A bracket without a last rank is open-ended.
  static const AvE::RewardBracketConfig* FindBracket(const AvE::AvETypeConfig& type, std::int32_t rank);
  // Adjusts a tier's rewards to a bracket of ranks.
  static std::vector<RedeemerObject> BracketBasedRewards(const std::vector<RedeemerObject>& rewards,
                                                         const AvE::RewardBracketConfig& bracket);
};
