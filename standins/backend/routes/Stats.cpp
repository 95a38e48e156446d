#include "standins/backend/routes/Stats.h"

#include "client/core/data/Dot.h"
#include "client/rules/progression/CampaignMap.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Goals.h"
#include "standins/backend/World.h"

namespace standins {

using engine::Json;
using Hux::Dot;

static std::int32_t CommonsLevelOf(Call& call, std::int64_t uid) {
  const WorldShared::ContinentContext& context = World::Of(call, call.players.Find(uid)).Context();
  const World::Entity home = WorldShared::EntityUtils::GetHomeBase(context, uid);
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid);
  const auto levelAt = [&context](WorldShared::EntityData& base) {
    return WorldShared::EntityAttributeUtils::GetValueAsInt(context, base, WorldShared::EntityAttribute::COMMONS_LEVEL);
  };
  if (home) return levelAt(*home);
  if (computerPlayer) return computerPlayer->commonsLevel;
  // The base is not on the map before the first login, after it has made room for another, or if its record is damaged.
  // A damaged record must not keep others from seeing their alliance or the rankings.
  std::int32_t level = 1;
  const Json base = call.players.Find(uid)["world"]["userEntities"][0];
  if (!base.IsNull()) {
    engine::Guarded(Players::PartNameOf(uid), [&] { level = levelAt(*engine::ReadRecord<World::Entity>(base)); });
  }
  return level;
}

// Returns the campaign node that a computer player has reached. Players with larger towns have come farther.
static Json SimulatedCampaignNode(const ComputerPlayer& computerPlayer) {
  const CampaignMap map(computerPlayer.faction);
  std::int64_t left = computerPlayer.commonsLevel + computerPlayer.uid % 4;
  for (const CampaignMap::Chapter& chapter : map.Chapters()) {
    for (const CampaignConfig* node : chapter.nodes) {
      if (--left == 0) return CampaignMap::HashOf(node->id);
    }
  }
  return {};
}

static std::int64_t Sum(const Json& records, const char* member) {
  std::int64_t sum = 0;
  for (const Json& each : records.Items()) sum += each[member].Integer();
  for (const auto& [id, each] : records.Members()) sum += each[member].Integer();
  return sum;
}

using Renown = std::initializer_list<std::pair<const char*, std::int64_t>>;

// Adds the parts of a player's renown, and their sum. Players get renown for what they build, learn and win. The renown
// of computer players depends on the size of their towns. Only the part for their troops varies, so that few of them
// share a rank.
static Json AddRenown(Json stats, Renown parts) {
  std::int64_t renown = 0;
  for (const auto& [part, value] : parts) {
    stats.Set(part, value);
    renown += value;
  }
  stats.Set("pcs", renown);
  return stats;
}

Json StatsOf(Call& call, std::int64_t uid) {
  const std::int32_t commonsLevel = CommonsLevelOf(call, uid);
  const Json player = call.players.Find(uid);
  const Json account = player["account"];
  Json stats = Json::Table({{"lvl", commonsLevel}, {"cul", commonsLevel}});
  if (IsHumanPlayer(uid)) {
    AddRenown(stats, {{"pbs", 10 * Sum(account["bases"][0]["buildingData"], "level")},
                      {"pls", 10 * Dot::Long("levelrewards.xp.last_awarded_level", account, 1)},
                      {"phs", 5 * GoalCountsOf(call, player)["tf"].Integer()},
                      {"pts", 2 * Sum(account["playerData"]["ud"], "rank")}});
    stats.Set("davec", GoalCountsOf(call, player)["davec"].Integer());
  } else {
    const std::int64_t troops = 8 * commonsLevel + uid * 23 % 50 * commonsLevel / 5;
    AddRenown(stats,
              {{"pbs", 30 * commonsLevel}, {"pls", 10 * commonsLevel}, {"phs", 12 * commonsLevel}, {"pts", troops}});
  }
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid);
  const Json requestCount = account["gamestats"]["arqd"];  // how often the player asked allies for an item
  if (!requestCount.IsNull()) stats.Set("arqd", requestCount);
  const Json node = computerPlayer ? SimulatedCampaignNode(*computerPlayer) : account["gamestats"]["camp"];
  if (!node.IsNull()) stats.Set("camp", node);
  return stats;
}

Json StatsLoginData(Call& call) {
  const Json login = GoalsLoginData(call);
  Json stats = FindOrAddTable(login, "userstats");
  for (const auto& [id, value] : StatsOf(call, call.Uid()).Members()) stats.Set(id, value);
  return login;
}

void NotifyOfStats(Call& call, std::int64_t uid) {
  if (IsHumanPlayer(uid)) {
    call.Push(uid, "StatsManager", "stats-updated", Json::Table({{"result", StatsOf(call, uid)}}));
  }
}

}  // namespace standins
