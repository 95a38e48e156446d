#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/rules/data/AvERows.h"

// What client and backend must reckon alike in the mode that the members of an alliance play together. Times are in
// seconds.
struct AvERules {
  using Info = AvE::Info;
  using Difficulty = AvE::AvEDifficultyConfig;

  // ---- What kind of run it is: the first that lists this difficulty
  struct Kind {
    const std::string* name = nullptr;  // its key in Info::aveTypes
    const AvE::AvETypeConfig* type = nullptr;
    const Difficulty* difficulty = nullptr;
    std::int32_t index = -1;  // of the difficulty in the type's list
    explicit operator bool() const { return difficulty != nullptr; }
  };
  static Kind FindKind(const Info& info, std::string_view aveConfigId);

  // ---- Action points: they grow with time up to a maximum; those that were bought or won come on top.
  // Without a participant, those of somebody who has joined at the start. Negative before that.
  static std::int32_t AvailableActions(const Info& info, const AvE::AvEData& run,
                                       const AvE::AvEParticipantData* participant, std::int32_t now);
  // When they will have grown to the maximum; -1 when they have.
  static std::int32_t FullSince(const Info& info, const AvE::AvEData& run, const AvE::AvEParticipantData* participant,
                                std::int32_t now);
  static std::int32_t TimeTillNextAction(const Info& info, std::int32_t startTS, std::int32_t now);  // from 1 on
  static std::int32_t FirstActionPointTS(const Info& info, std::int32_t startTS);  // of who joins a run that began then
  // Takes those that grow first. False when there are too few: then nothing has changed.
  static bool SpendActions(const Info& info, const AvE::AvEData& run, AvE::AvEParticipantData& participant,
                           std::int32_t count, std::int32_t now);
  // Of so many more after those that were bought already; absent when there are not so many to buy.
  static std::optional<std::int64_t> PriceOfActions(const Info& info, std::int32_t purchased, std::int32_t amount);

  // ---- Islands
  // From the first island every other one is near.
  static bool IsInRange(const AvE::InstanceData& instance, const Difficulty* difficulty, HexPos from, HexPos to);
  static std::int32_t ActionsToAttack(bool isInRange) { return isInRange ? 1 : 2; }
  static const AvE::NodeData* FindStart(const AvE::InstanceData& instance);  // null without one
  // The islands to which paths lead from there.
  static std::vector<AvE::NodeData*> Linked(AvE::InstanceData& instance, const AvE::NodeData& node);
  // An island is won at that time: those next to it can be reached, and the ones behind them are seen. So are all
  // around a tower, and around a camp that shows the way. Each step takes a second, as replays show one after the
  // other.
  static void Clear(const Info& info, AvE::InstanceData& instance, AvE::NodeData& node, std::int32_t now);

  // ---- What it brings
  using Tiers = std::vector<const AvERewardConfig*>;
  static Tiers RewardTiers(const Table<AvERewardConfig>& rewards, std::string_view aveConfigId);  // the lowest first
  static std::int32_t RewardTier(const Tiers& tiers, std::int32_t killedBosses);      // from 1; 0: none is reached
  static std::int32_t NextRewardTier(const Tiers& tiers, std::int32_t killedBosses);  // -1: there is no other
  static const AvERewardConfig* FirstTimeRewards(const Table<AvERewardConfig>& rewards, std::string_view aveConfigId,
                                                 std::int32_t minProgress);  // null: there are none
  // Members by their score, the best first; among equals the one with the lower uid.
  static std::vector<const AvE::AvEParticipantData*> Ranking(const AvE::AvEData& run);
  static std::int32_t RankOf(const AvE::AvEData& run, std::int64_t uid);  // from 1; -1 for who takes no part
  // Null when there is none for that rank. One without a last rank holds for all behind it.
  static const AvE::RewardBracketConfig* BracketOf(const AvE::AvETypeConfig& type, std::int32_t rank);
  // A tier's rewards for a rank.
  static std::vector<RedeemerObject> BracketBasedRewards(const std::vector<RedeemerObject>& rewards,
                                                         const AvE::RewardBracketConfig& bracket);
};
