/*
 * Defines plain data records for commands and for the responses to some of them; the structs carry
 * values but no logic. Each record has a static describe, which passes pointers to its members, in
 * order of declaration, to Fields together with the caller's `type` object. Generic code can thus
 * go through a record without knowing its type. A member that is missing from the describe list
 * stays unknown to such code, so a new member has to be added in both places.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/Request.h"

// Commands for testing the world server.
namespace WorldShared {

struct DebugActivateSpawners {
  // Optional, so an id that was not given differs from an empty one.
  std::optional<std::string> spawnConfigId;
  std::optional<std::string> spawnTargetId;
  std::int64_t duration = 0;

  static void describe(auto& type) {
    Fields<&DebugActivateSpawners::spawnConfigId, &DebugActivateSpawners::spawnTargetId,
           &DebugActivateSpawners::duration>(type);
  }
};

// Carries the same two ids as DebugActivateSpawners, but no duration.
struct DebugDeactivateSpawners {
  std::optional<std::string> spawnConfigId;
  std::optional<std::string> spawnTargetId;

  static void describe(auto& type) {
    Fields<&DebugDeactivateSpawners::spawnConfigId, &DebugDeactivateSpawners::spawnTargetId>(type);
  }
};

struct DebugCallAlliesToPosition {
  std::int64_t aid = 0;
  HexPos pos;
  // Stays 0 unless the sender sets it, like the other numbers of this command.
  std::int32_t max = 0;
  bool isRallyJoin = false;

  static void describe(auto& type) {
    Fields<&DebugCallAlliesToPosition::aid, &DebugCallAlliesToPosition::pos, &DebugCallAlliesToPosition::max,
           &DebugCallAlliesToPosition::isRallyJoin>(type);
  }
};

struct DebugDefeatNextParticipant {
  std::optional<std::string> eid;

  static void describe(auto& type) { Fields<&DebugDefeatNextParticipant::eid>(type); }
};

struct DebugDisbandGroupsAtHex {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugDisbandGroupsAtHex::pos>(type); }
};

struct DebugEncamplBotsNearPos {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugEncamplBotsNearPos::pos>(type); }
};

struct DebugEndEventSSCommand {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugEndEventSSCommand::pos>(type); }
};

struct DebugFeatureNextBattle {
  // There are no members to list, but the function has to exist so that code calling describe on
  // any command compiles.
  static void describe(auto&) {}
};

struct DebugFetchOutpostsCommand {
  static void describe(auto&) {}
};

// Derives from Response, unlike the commands, and holds one Item per row of the answer.
struct DebugFetchOutpostsResponse : Response {
  struct Item {
    HexPos pos;
    std::optional<std::string> name;
    std::int32_t level = 0;
    std::int32_t distance = 0;

    // The outer describe names only `items`, so the members of a row have to be listed here.
    static void describe(auto& type) { Fields<&Item::pos, &Item::name, &Item::level, &Item::distance>(type); }
  };

  std::vector<Item> items;

  // Has to be declared because the constructor below suppresses the implicit one. Without it, a
  // response could not be created empty and filled in later.
  DebugFetchOutpostsResponse() = default;
  // Takes the list by value and moves it, so a caller that passes a temporary avoids a copy.
  // Inside the parentheses `items` is the parameter, not the member.
  explicit DebugFetchOutpostsResponse(std::vector<Item> items) : items(std::move(items)) {}

  static void describe(auto& type) { Fields<&DebugFetchOutpostsResponse::items>(type); }
};

struct DebugFormHive {
  std::int64_t uid = 0;
  std::int32_t max = 0;

  static void describe(auto& type) { Fields<&DebugFormHive::uid, &DebugFormHive::max>(type); }
};

struct DebugGetPlayerStatsCommand {
  // A single optional text; the matching response carries just a position.
  std::optional<std::string> searchValue;

  static void describe(auto& type) { Fields<&DebugGetPlayerStatsCommand::searchValue>(type); }
};

struct DebugGetPlayerStatsResponse : Response {
  HexPos pos;

  DebugGetPlayerStatsResponse() = default;
  // Explicit, so a HexPos does not silently turn into a response where one is expected.
  explicit DebugGetPlayerStatsResponse(HexPos pos) : pos(pos) {}

  static void describe(auto& type) { Fields<&DebugGetPlayerStatsResponse::pos>(type); }
};

struct DebugGetWorldStatsCommand {
  static void describe(auto&) {}
};

struct DebugGetWorldStatsResponse : Response {
  // A node of a tree: each entry can hold further entries of its own type, and a leaf has an empty
  // Children list.
  struct WorldStat {
    std::optional<std::string> Name;
    std::int32_t Count = 0;
    // A vector may be declared with the struct that is still being defined, whereas a direct
    // WorldStat member would be infinitely large and would not compile.
    std::vector<WorldStat> Children;
    bool State = false;

    static void describe(auto& type) {
      // Includes Children, so code that follows the fields has to recurse to reach the whole tree.
      Fields<&WorldStat::Name, &WorldStat::Count, &WorldStat::Children, &WorldStat::State>(type);
    }
  };

  std::vector<WorldStat> stats;

  DebugGetWorldStatsResponse() = default;
  explicit DebugGetWorldStatsResponse(std::vector<WorldStat> stats) : stats(std::move(stats)) {}

  static void describe(auto& type) { Fields<&DebugGetWorldStatsResponse::stats>(type); }
};

struct DebugIncSSTimerCommand {
  std::int32_t seconds = 0;

  static void describe(auto& type) { Fields<&DebugIncSSTimerCommand::seconds>(type); }
};

struct DebugLaunchAndSpeedUpAllyRallies {
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&DebugLaunchAndSpeedUpAllyRallies::aid>(type); }
};

struct DebugLaunchRallyCommand {
  std::optional<std::string> eid;

  static void describe(auto& type) { Fields<&DebugLaunchRallyCommand::eid>(type); }
};

struct DebugLogRalliesCommand {
  static void describe(auto&) {}
};

struct DebugRallyDonateCommand {
  // Empty by default. The vector keeps order and repeated ids, so the same recipe can be listed
  // more than once.
  std::vector<std::string> recipeIds;
  HexPos pos;
  std::int64_t aid = 0;
  std::int64_t uid = 0;

  static void describe(auto& type) {
    Fields<&DebugRallyDonateCommand::recipeIds, &DebugRallyDonateCommand::pos, &DebugRallyDonateCommand::aid,
           &DebugRallyDonateCommand::uid>(type);
  }
};

struct DebugRallyNextRound {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugRallyNextRound::pos>(type); }
};

struct DebugRecallAllyArmies {
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&DebugRecallAllyArmies::aid>(type); }
};

struct DebugRecallBotsNearPos {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugRecallBotsNearPos::pos>(type); }
};

struct DebugRecruitBots {
  std::int64_t aid = 0;
  std::int64_t uid = 0;
  std::int32_t botCount = 0;
  // Both levels start at -1 instead of 0, so a command that leaves them unset differs from one
  // that asks for level 0.
  std::int32_t minLevel = -1;
  std::int32_t maxLevel = -1;

  static void describe(auto& type) {
    Fields<&DebugRecruitBots::aid, &DebugRecruitBots::uid, &DebugRecruitBots::botCount, &DebugRecruitBots::minLevel,
           &DebugRecruitBots::maxLevel>(type);
  }
};

struct DebugResetAllyRallyCooldowns {
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&DebugResetAllyRallyCooldowns::aid>(type); }
};

struct DebugResetBotsNearPos {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugResetBotsNearPos::pos>(type); }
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

  static void describe(auto& type) { Fields<&DebugSendHome::eid>(type); }
};

struct DebugSetExpirationTSCommand {
  std::optional<std::string> targetId;
  // Not optional, unlike targetId: a command that leaves it unset carries 0.
  std::int64_t newTS = 0;

  static void describe(auto& type) {
    Fields<&DebugSetExpirationTSCommand::targetId, &DebugSetExpirationTSCommand::newTS>(type);
  }
};

struct DebugSetMoveSpeedScaler {
  // Starts at 0, not at a neutral 1, so the sender has to set it to keep or scale the speed.
  float speedScaler = 0;

  static void describe(auto& type) { Fields<&DebugSetMoveSpeedScaler::speedScaler>(type); }
};

struct DebugSetSSStateCommand {
  // The braces give the state a definite initial value; an enum member without an initialiser
  // would be indeterminate.
  SacredSiteState state{};

  static void describe(auto& type) { Fields<&DebugSetSSStateCommand::state>(type); }
};

struct DebugStartRallyCommand {
  std::int64_t aid = 0;
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugStartRallyCommand::aid, &DebugStartRallyCommand::pos>(type); }
};

struct DebugStartSacredSiteSim {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugStartSacredSiteSim::pos>(type); }
};

struct DebugTimingCommand {
  static void describe(auto&) {}
};

// Combines a target position with the new state and its details. Only rewardId can be left out
// visibly; the other members fall back to their initial values.
struct DebugTransitionSSCommand {
  HexPos pos;
  std::int64_t aid = 0;
  SacredSiteState state{};
  EntityFaction faction{};
  std::optional<std::string> rewardId;

  static void describe(auto& type) {
    Fields<&DebugTransitionSSCommand::pos, &DebugTransitionSSCommand::aid, &DebugTransitionSSCommand::state,
           &DebugTransitionSSCommand::faction, &DebugTransitionSSCommand::rewardId>(type);
  }
};

struct DebugUnstickEntitiesAtHexCommand {
  HexPos pos;

  static void describe(auto& type) { Fields<&DebugUnstickEntitiesAtHexCommand::pos>(type); }
};

// Has no position, in contrast to DebugUnstickEntitiesAtHexCommand, which names one hex.
struct DebugUnstickEntitiesCommand {
  static void describe(auto&) {}
};

}  // namespace WorldShared
