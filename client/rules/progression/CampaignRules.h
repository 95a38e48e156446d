#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/rules/PlayerFacts.h"
#include "client/rules/progression/CampaignMap.h"

// What a player has won in the campaign.
struct CampaignData {
  Table<std::int32_t> state;       // stars, by node
  Table<std::int32_t> ostate;      // those of before, until he has seen the new ones come
  std::int64_t collectTime = 0;    // of the daily rewards, in seconds; 0: never
  std::int32_t collectAmount = 0;  // a day's worth, then
  Table<bool> cr;                  // chapters whose reward he has

  static void describe(auto& type) {
    Fields<&CampaignData::state, &CampaignData::ostate, &CampaignData::collectTime, &CampaignData::collectAmount,
           &CampaignData::cr>(type);
  }
};

// What the campaign lets him do, and pays for it. Moments are in seconds.
struct CampaignRules {
  using Goods = std::vector<RedeemerObject>;
  static constexpr std::int32_t kAllStars = 3;
  enum class NodeState { RequirementLocked, Locked, Available, Completed };

  static std::int32_t StarsOf(const CampaignData& data, std::string_view nid);
  static std::int32_t ShownStarsOf(const CampaignData& data, std::string_view nid);
  static NodeState StateOf(const CampaignData& data, const CampaignMap& map, std::string_view nid,
                           const PlayerFacts& player);
  static bool IsChapterFinished(const CampaignData& data, const CampaignChapterConfig& chapter);  // its last one is won

  // Stars never go down. The first ones ever bring a day's rewards at once.
  static void Record(CampaignData& data, std::string_view nid, std::int32_t stars);
  static bool ShowStars(CampaignData& data, std::string_view nid);  // false: nothing had waited to be seen
  static void Forget(CampaignData& data, std::string_view nid);     // for developers

  // ---- What is paid, in goods of the faction
  static Goods ForStars(const CampaignConfig& node, std::int32_t before, std::int32_t now, std::string_view faction);
  static Goods ReadFor(const std::string& rewards, std::string_view faction);  // one text of a node

  // ---- What mastered nodes bring each day
  static std::int32_t DailyAmount(const CampaignData& data);
  static std::int64_t NextRefresh(const CampaignData& data, const PlayerFacts& player);
  static std::int32_t AvailableAmount(const CampaignData& data, const PlayerFacts& player, std::int64_t now);
  static bool CanCollect(const CampaignData& data, const PlayerFacts& player, std::int64_t now);
  // Takes them: all after a refresh, and before it what has been added since. Throws when it is too early.
  static Goods Collect(CampaignData& data, const PlayerFacts& player, std::int64_t now);
};
