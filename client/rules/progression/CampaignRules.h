#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/rules/PlayerFacts.h"
#include "client/rules/progression/CampaignMap.h"

// A player's progress in the campaign.
struct CampaignData {
  Table<std::int32_t> state;       // stars, by node
  Table<std::int32_t> ostate;      // previous stars, until the player has seen the new ones appear
  std::int64_t collectTime = 0;    // time of the last collection of daily rewards, in seconds; 0: never
  std::int32_t collectAmount = 0;  // full daily amount at `collectTime`
  Table<bool> cr;                  // chapters whose reward the player has received

  static void describe(auto& type) {
    Fields<&CampaignData::state, &CampaignData::ostate, &CampaignData::collectTime, &CampaignData::collectAmount,
           &CampaignData::cr>(type);
  }
};

// What the player may do in the campaign, and what it pays. Times are in seconds.
struct CampaignRules {
  using Goods = std::vector<RedeemerObject>;
  static constexpr std::int32_t kAllStars = 3;
  enum class NodeState { RequirementLocked, Locked, Available, Completed };

  static std::int32_t StarsOf(const CampaignData& data, std::string_view nid);
  static std::int32_t ShownStarsOf(const CampaignData& data, std::string_view nid);
  static NodeState GetNodeState(const CampaignData& data, const CampaignMap& map, std::string_view nid,
                                const PlayerFacts& player);
  // Whether the chapter's last node is won.
  static bool IsChapterFinished(const CampaignData& data, const CampaignChapterConfig& chapter);

  // Records the stars that a battle earned; they never decrease. After the first victory ever, daily rewards can be
  // collected immediately.
  static void RecordStars(CampaignData& data, std::string_view nid, std::int32_t stars);
  static bool MarkStarsShown(CampaignData& data, std::string_view nid);  // returns false if there were no new stars
  static void RemoveStars(CampaignData& data, std::string_view nid);     // for developer commands

  // ---- Rewards, in goods of the faction
  static Goods RewardsForStars(const CampaignConfig& node, std::int32_t oldStars, std::int32_t newStars,
                               std::string_view faction);
  static Goods ParseRewards(const std::string& rewards, std::string_view faction);  // `rewards`: from the node's row
  static Goods ReadRewards(const std::string& rewards);  // not converted for a faction; empty if invalid

  // ---- Daily rewards for nodes with all stars
  static std::int32_t DailyAmount(const CampaignData& data);
  static std::int64_t NextRefresh(const CampaignData& data, const PlayerFacts& player);
  static std::int32_t AvailableAmount(const CampaignData& data, const PlayerFacts& player, std::int64_t now);
  static bool CanCollect(const CampaignData& data, const PlayerFacts& player, std::int64_t now);
  // After a refresh, returns all daily rewards; before it, only rewards that were added since the last collection.
  // Throws if there is nothing to collect yet.
  static Goods Collect(CampaignData& data, const PlayerFacts& player, std::int64_t now);
};
