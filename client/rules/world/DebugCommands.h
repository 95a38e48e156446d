#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/Request.h"

// For those who test the world server.
namespace WorldShared {

struct DebugActivateSpawners {
  std::optional<std::string> spawnConfigId;
  std::optional<std::string> spawnTargetId;
  std::int64_t duration = 0;

  static void describe(auto& type) {
    type.field("spawnConfigId", &DebugActivateSpawners::spawnConfigId);
    type.field("spawnTargetId", &DebugActivateSpawners::spawnTargetId);
    type.field("duration", &DebugActivateSpawners::duration);
  }
};

struct DebugDeactivateSpawners {
  std::optional<std::string> spawnConfigId;
  std::optional<std::string> spawnTargetId;

  static void describe(auto& type) {
    type.field("spawnConfigId", &DebugDeactivateSpawners::spawnConfigId);
    type.field("spawnTargetId", &DebugDeactivateSpawners::spawnTargetId);
  }
};

struct DebugCallAlliesToPosition {
  std::int64_t aid = 0;
  HexPos pos;
  std::int32_t max = 0;
  bool isRallyJoin = false;

  static void describe(auto& type) {
    type.field("aid", &DebugCallAlliesToPosition::aid);
    type.field("pos", &DebugCallAlliesToPosition::pos);
    type.field("max", &DebugCallAlliesToPosition::max);
    type.field("isRallyJoin", &DebugCallAlliesToPosition::isRallyJoin);
  }
};

struct DebugDefeatNextParticipant {
  std::optional<std::string> eid;

  static void describe(auto& type) { type.field("eid", &DebugDefeatNextParticipant::eid); }
};

struct DebugDisbandGroupsAtHex {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugDisbandGroupsAtHex::pos); }
};

struct DebugEncamplBotsNearPos {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugEncamplBotsNearPos::pos); }
};

struct DebugEndEventSSCommand {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugEndEventSSCommand::pos); }
};

struct DebugFeatureNextBattle {
  static void describe(auto&) {}
};

struct DebugFetchOutpostsCommand {
  static void describe(auto&) {}
};

struct DebugFetchOutpostsResponse : Response {
  struct Item {
    HexPos pos;
    std::optional<std::string> name;
    std::int32_t level = 0;
    std::int32_t distance = 0;

    static void describe(auto& type) {
      type.field("pos", &Item::pos);
      type.field("name", &Item::name);
      type.field("level", &Item::level);
      type.field("distance", &Item::distance);
    }
  };

  std::vector<Item> items;

  DebugFetchOutpostsResponse() = default;
  explicit DebugFetchOutpostsResponse(std::vector<Item> items) : items(std::move(items)) {}

  static void describe(auto& type) { type.field("items", &DebugFetchOutpostsResponse::items); }
};

struct DebugFormHive {
  std::int64_t uid = 0;
  std::int32_t max = 0;

  static void describe(auto& type) {
    type.field("uid", &DebugFormHive::uid);
    type.field("max", &DebugFormHive::max);
  }
};

struct DebugGetPlayerStatsCommand {
  std::optional<std::string> searchValue;

  static void describe(auto& type) { type.field("searchValue", &DebugGetPlayerStatsCommand::searchValue); }
};

struct DebugGetPlayerStatsResponse : Response {
  HexPos pos;

  DebugGetPlayerStatsResponse() = default;
  explicit DebugGetPlayerStatsResponse(HexPos pos) : pos(pos) {}

  static void describe(auto& type) { type.field("pos", &DebugGetPlayerStatsResponse::pos); }
};

struct DebugGetWorldStatsCommand {
  static void describe(auto&) {}
};

struct DebugGetWorldStatsResponse : Response {
  struct WorldStat {
    std::optional<std::string> Name;
    std::int32_t Count = 0;
    std::vector<WorldStat> Children;
    bool State = false;

    static void describe(auto& type) {
      type.field("Name", &WorldStat::Name);
      type.field("Count", &WorldStat::Count);
      type.field("Children", &WorldStat::Children);
      type.field("State", &WorldStat::State);
    }
  };

  std::vector<WorldStat> stats;

  DebugGetWorldStatsResponse() = default;
  explicit DebugGetWorldStatsResponse(std::vector<WorldStat> stats) : stats(std::move(stats)) {}

  static void describe(auto& type) { type.field("stats", &DebugGetWorldStatsResponse::stats); }
};

struct DebugIncSSTimerCommand {
  std::int32_t seconds = 0;

  static void describe(auto& type) { type.field("seconds", &DebugIncSSTimerCommand::seconds); }
};

struct DebugLaunchAndSpeedUpAllyRallies {
  std::int64_t aid = 0;

  static void describe(auto& type) { type.field("aid", &DebugLaunchAndSpeedUpAllyRallies::aid); }
};

struct DebugLaunchRallyCommand {
  std::optional<std::string> eid;

  static void describe(auto& type) { type.field("eid", &DebugLaunchRallyCommand::eid); }
};

struct DebugLogRalliesCommand {
  static void describe(auto&) {}
};

struct DebugRallyDonateCommand {
  std::vector<std::string> recipeIds;
  HexPos pos;
  std::int64_t aid = 0;
  std::int64_t uid = 0;

  static void describe(auto& type) {
    type.field("recipeIds", &DebugRallyDonateCommand::recipeIds);
    type.field("pos", &DebugRallyDonateCommand::pos);
    type.field("aid", &DebugRallyDonateCommand::aid);
    type.field("uid", &DebugRallyDonateCommand::uid);
  }
};

struct DebugRallyNextRound {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugRallyNextRound::pos); }
};

struct DebugRecallAllyArmies {
  std::int64_t aid = 0;

  static void describe(auto& type) { type.field("aid", &DebugRecallAllyArmies::aid); }
};

struct DebugRecallBotsNearPos {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugRecallBotsNearPos::pos); }
};

struct DebugRecruitBots {
  std::int64_t aid = 0;
  std::int64_t uid = 0;
  std::int32_t botCount = 0;
  std::int32_t minLevel = -1;
  std::int32_t maxLevel = -1;

  static void describe(auto& type) {
    type.field("aid", &DebugRecruitBots::aid);
    type.field("uid", &DebugRecruitBots::uid);
    type.field("botCount", &DebugRecruitBots::botCount);
    type.field("minLevel", &DebugRecruitBots::minLevel);
    type.field("maxLevel", &DebugRecruitBots::maxLevel);
  }
};

struct DebugResetAllyRallyCooldowns {
  std::int64_t aid = 0;

  static void describe(auto& type) { type.field("aid", &DebugResetAllyRallyCooldowns::aid); }
};

struct DebugResetBotsNearPos {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugResetBotsNearPos::pos); }
};

struct DebugResetControlPointsCommand {
  static void describe(auto&) {}
};

struct DebugResetFeaturedBattle {
  static void describe(auto&) {}
};

struct DebugResetLeaderboardsCommand {
  static void describe(auto&) {}
};

struct DebugSendHome {
  std::optional<std::string> eid;

  static void describe(auto& type) { type.field("eid", &DebugSendHome::eid); }
};

struct DebugSetExpirationTSCommand {
  std::optional<std::string> targetId;
  std::int64_t newTS = 0;

  static void describe(auto& type) {
    type.field("targetId", &DebugSetExpirationTSCommand::targetId);
    type.field("newTS", &DebugSetExpirationTSCommand::newTS);
  }
};

struct DebugSetMoveSpeedScaler {
  float speedScaler = 0;

  static void describe(auto& type) { type.field("speedScaler", &DebugSetMoveSpeedScaler::speedScaler); }
};

struct DebugSetSSStateCommand {
  SacredSiteState state{};

  static void describe(auto& type) { type.field("state", &DebugSetSSStateCommand::state); }
};

struct DebugStartRallyCommand {
  std::int64_t aid = 0;
  HexPos pos;

  static void describe(auto& type) {
    type.field("aid", &DebugStartRallyCommand::aid);
    type.field("pos", &DebugStartRallyCommand::pos);
  }
};

struct DebugStartSacredSiteSim {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugStartSacredSiteSim::pos); }
};

struct DebugTimingCommand {
  static void describe(auto&) {}
};

struct DebugTransitionSSCommand {
  HexPos pos;
  std::int64_t aid = 0;
  SacredSiteState state{};
  EntityFaction faction{};
  std::optional<std::string> rewardId;

  static void describe(auto& type) {
    type.field("pos", &DebugTransitionSSCommand::pos);
    type.field("aid", &DebugTransitionSSCommand::aid);
    type.field("state", &DebugTransitionSSCommand::state);
    type.field("faction", &DebugTransitionSSCommand::faction);
    type.field("rewardId", &DebugTransitionSSCommand::rewardId);
  }
};

struct DebugUnstickEntitiesAtHexCommand {
  HexPos pos;

  static void describe(auto& type) { type.field("pos", &DebugUnstickEntitiesAtHexCommand::pos); }
};

struct DebugUnstickEntitiesCommand {
  static void describe(auto&) {}
};

}  // namespace WorldShared
