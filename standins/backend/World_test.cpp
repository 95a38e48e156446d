/*
 * Tests the world through whole backends: each test starts one, changes the map by running route
 * handlers or by writing saved files, and then reads the map back. Everything that touches the map
 * runs inside Transact, which hands the test a Call. Tests of saved state keep a temporary folder
 * and either open a second backend on it or fill it before the first one starts, so that what they
 * check must have come from loading. Calls without a player look at the continent.
 */
#include "standins/backend/World.h"

#include <gtest/gtest.h>

#include <fstream>
#include <map>

#include "client/core/data/JSON.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "engine/core/Class.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::ArmyPowerUtils;

// Runs a route as one transaction for the player with this uid. A handler that reports an error
// fails the test at once, so callers need not check for refusals. Tests that need the handler's
// result call the route themselves inside their own transaction.
void RunHandler(Backend& backend, const std::string& route, const char* data, std::int64_t uid = 0) {
  backend.Transact([&](Call& call) {
    call.data = Hux::JSON::Parse(data);
    call.player = call.players.Find(uid);
    Routes::Find(route)->handler(call);
    EXPECT_EQ(call.error, Json());
  });
}

// Returns "26,26 > 30,26" for an entity on its way, "26,26" for one that stands, and an empty string if there is none.
std::string PositionOf(Backend& backend, const std::string& eid) {
  std::string position;
  backend.Transact([&](Call& call) {
    const World::Entity entity = World::Of(call).FindEntity(eid);
    if (!entity) return;
    const auto& pos = entity->pos;
    position = fmt::format("{},{}", pos.prev.q, pos.prev.r);
    // Equal ends mean that the entity stands. An army that has arrived is therefore printed like
    // one that never left, which is how the first test recognizes an arrival.
    if (pos.prev != pos.next) position += fmt::format(" > {},{}", pos.next.q, pos.next.r);
  });
  return position;
}

TEST(WorldTest, ChangesSurviveARestartAndMarchesTakeTime) {
  const engine::TemporaryFolder folder;
  {
    // The inner scope destroys this backend before the second one opens the same folder.
    Backend backend({.state = folder.Path()});
    RunHandler(backend, "SCRIPT world",
               R"({"eid": "raider", "at": [26, 26], "to": [31, 26], "record": {"pn": "Rook"}})");
    // B-2 is part of the map, so its removal has to be saved, or the next load would bring it
    // back. The scout below is known only from the script and must leave nothing behind.
    RunHandler(backend, "SCRIPT world", R"({"eid": "B-2", "remove": true})");
    RunHandler(backend, "SCRIPT world", R"({"eid": "scout", "at": [27, 26]})");
    RunHandler(backend, "SCRIPT world", R"({"eid": "scout", "remove": true})");
    EXPECT_EQ(backend.State("entity-scout").Size(), 0U) << "only what the map files have must be marked as gone";
    RunHandler(backend, "SCRIPT world", R"({"oid": "hoard", "at": [29, 29], "record": {"q": 9}})");
    backend.AddTime(10);
    EXPECT_EQ(PositionOf(backend, "raider"), "26,26 > 31,26");
  }
  // No script is repeated here, so the army, its name, the missing base and the object can come
  // only from the saved state.
  Backend backend({.state = folder.Path()});
  backend.AddTime(60);
  EXPECT_EQ(PositionOf(backend, "raider"), "31,26");
  EXPECT_EQ(PositionOf(backend, "B-2"), "");
  backend.Transact([](Call& call) {
    const World& world = World::Of(call);
    EXPECT_EQ(world.FindEntity("raider")->playerName, "Rook");
    EXPECT_EQ(world.Context().continent().GetObjectAt({29, 29})->quantity, 9);
  });
}

TEST(WorldTest, NeighborsAreAsStrongAsTheyLook) {
  Backend backend;
  backend.Transact([](Call& call) {
    const World& world = World::Of(call);
    for (const char* eid : {"B-2", "B-3", "B-4", "B-5"}) {
      // A copy, because the records on the map are immutable. The lambda below captures it by
      // reference, so its second call measures the power after the recalculation.
      WorldShared::EntityData base = *world.FindEntity(eid);
      const auto shownPower = [&] { return ArmyPowerUtils::GetHighestArmyPower(world.Context(), base); };
      const std::int32_t before = shownPower();
      FindOrCreatePlayer(call, base.uid);
      ArmyPowerUtils::WriteArmyPower(base, 0);  // so that it is calculated from the troops that fight
      UpdatePower(call, base);
      EXPECT_EQ(shownPower(), before) << eid;
    }
  });
}

TEST(WorldTest, OutpostsShowTheLevelOfTheirGuard) {
  Backend backend;
  backend.Transact([](Call& call) {
    const WorldShared::ContinentContext& context = World::Of(call).Context();
    const auto levelAt = [&](HexPos pos) {
      // Works only for hexes that have an owner, since the result is dereferenced.
      return WorldShared::EntityUtils::GetCommonsLevel(context, *context.continent().GetOwnerAt(pos));
    };
    EXPECT_EQ(levelAt({25, 35}), 1);
    EXPECT_EQ(levelAt({36, 22}), 2);
  });
}

TEST(WorldTest, NoTwoBasesShareAHex) {
  const engine::TemporaryFolder folder;
  for (const int uid : {1001, 1002}) {
    // The temporary stream closes at the end of the statement, so both files are complete before
    // the backend starts. Doubled braces are literal ones, and {0} is the uid: 1001 gives
    // player-1001.json with the base B-1001 at 30,30.
    std::ofstream(fmt::format("{}/player-{}.json", folder.Path(), uid))
        << fmt::format(R"({{"user": {{"uid": {0}}}, "world": {{"userEntities": [{{"uid": {0}, "eid": "B-{0}", "ts": 1,
               "pos": {{"prev": {{"q": 30, "r": 30}}, "next": {{"q": 30, "r": 30}}}}}}]}}}})",
                       uid);
  }
  Backend backend({.state = folder.Path()});
  EXPECT_EQ(PositionOf(backend, "B-1001"), "30,30");
  EXPECT_EQ(PositionOf(backend, "B-1002"), "") << "the second base on a hex must wait until its player signs in";
  // Requesting the world data is what gives the second player a place. It must differ from 30,30,
  // which B-1001 still holds.
  RunHandler(backend, "GET /world/data", "{}", 1002);
  EXPECT_NE(PositionOf(backend, "B-1002"), "");
  EXPECT_NE(PositionOf(backend, "B-1002"), "30,30");
}

TEST(WorldTest, BasesMovedByOlderVersionsForgetTheDefendersTheyLeftBehind) {
  const engine::TemporaryFolder folder;
  std::ofstream(folder.Path() + "/player-1001.json") << R"({"user": {"uid": 1001}, "world": {"userEntities": [
             {"uid": 1001, "eid": "B-1001", "ts": 1, "pos": {"prev": {"q": 30, "r": 30}, "next": {"q": 30, "r": 30}},
              "gd": {"state": 2, "participants": [{"eid": "A-7-cmdr_tl_ombo", "uid": 7}]}}]}})";
  Backend backend({.state = folder.Path()});
  backend.Transact([](Call& call) { EXPECT_FALSE(World::Of(call).FindEntity("B-1001")->groupData); });
}

TEST(WorldTest, BasesAddedByOlderVersionsForgetTheBattlesOfOthers) {
  const engine::TemporaryFolder folder;
  std::ofstream(folder.Path() + "/entity-B-24.json") << R"({"uid": 24, "eid": "B-24", "ts": 1, "kid": "battle",
             "pos": {"prev": {"q": 30, "r": 30}, "next": {"q": 30, "r": 30}}})";
  Backend backend({.state = folder.Path()});
  backend.Transact([](Call& call) {
    const World& world = World::Of(call);
    EXPECT_FALSE(world.Context().IsInCombat(*world.FindEntity("B-24")));
  });
}

// Clients show the explosion of a beaten camp only if the camp has not expired.
TEST(WorldTest, CampsOfOlderVersionsHaveTimeLeft) {
  const engine::TemporaryFolder folder;
  const auto hasTimeLeft = [](Backend& backend) {
    bool isSo = false;
    backend.Transact([&](Call& call) { isSo = World::Of(call).FindObject("camp")->expireTS > call.NowMS(); });
    return isSo;
  };
  {
    Backend backend({.state = folder.Path()});
    RunHandler(backend, "SCRIPT world", R"({"oid": "camp", "at": [29, 29], "record": {"t": 1, "ets": 0}})");
    EXPECT_TRUE(hasTimeLeft(backend)) << "a camp that returns to the map needs it";
    // Changes the saved record, not the one on the map, so only the backend that loads it next
    // meets the expired time.
    backend.SetState("object-camp", "ets", 0);
  }
  Backend backend({.state = folder.Path()});
  EXPECT_TRUE(hasTimeLeft(backend));
}

TEST(WorldTest, DamagedRecordsDoNotAffectTheRestOfTheMap) {
  const engine::TemporaryFolder folder;
  std::string wood;
  {
    Backend backend({.state = folder.Path()});
    backend.Transact([&](Call& call) {
      call.player = call.players.Create("device", "d");
      Routes::Find("GET /world/data")->handler(call);
      World& world = World::Of(call);
      const World::Object object = *world.Context().continent().GetAllObjects().begin();
      wood = object->oid;
      // Puts the object back unchanged so that it has a saved record, which is damaged below.
      world.Put(call, *object);
    });
    RunHandler(backend, "SCRIPT world", R"({"eid": "raider", "at": [26, 26]})");
    RunHandler(backend, "SCRIPT world", R"({"eid": "scout", "at": [27, 26]})");
    // Damages one record of each kind: an entity known only from the script, an object of the map,
    // and a player's base. The first has nothing to fall back on and disappears, while the second
    // returns as the map has it.
    backend.SetState("entity-raider", "t", "nothing");
    backend.SetState("object-" + wood, "t", "nothing");
    backend.SetState(1001, "world.userEntities.0.t", "nothing");
  }
  Backend backend({.state = folder.Path()});
  EXPECT_EQ(PositionOf(backend, "raider"), "");
  EXPECT_EQ(PositionOf(backend, "scout"), "27,26");
  backend.Transact([&](Call& call) {
    EXPECT_TRUE(World::Of(call).FindObject(wood)) << "it must be as the map has it";
    EXPECT_EQ(StatsOf(call, 1001)["lvl"].Integer(), 1) << "rankings and alliances need it for each player";
  });
}

TEST(WorldTest, SendsEachSectorOncePerRequest) {
  Backend backend;
  backend.Transact([](Call& call) {
    call.player = call.players.Create("device", "d");
    call.data = Hux::JSON::Parse(R"({"sectors": [{"index": 5, "fetch": true}, {"index": 5, "fetch": true}]})");
    Routes::Find("SOCKET portal/sector-request")->handler(call);
    EXPECT_EQ(call.result.Size(), 1U);
  });
}

TEST(WorldTest, OverviewShowsOnlyFriendsAndGoalsOfAlliances) {
  Backend backend;
  backend.Transact([](Call& call) {
    call.player = call.players.Create("device", "d");
    Routes::Find("GET /world/data")->handler(call);
  });
  RunHandler(backend, "SCRIPT alliance", R"({"uid": 1001, "tag": "REED", "rank": "member"})", 1001);
  std::map<WorldShared::EntityType, int> shownCounts;
  bool hasStrangers = false;
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(1001);
    Routes::Find("GET /world/entitiesForOverview")->handler(call);
    const std::int64_t ownAid = OwnBase(call)->aid;
    for (const Json& record : call.result.Items()) {
      const auto entity = engine::ReadRecord<WorldShared::EntityData>(record, "the overview");
      ++shownCounts[entity.type];
      // Uses |= so that a single stranger is remembered whatever records follow.
      hasStrangers |= entity.type == WorldShared::EntityType::Base && entity.aid != ownAid;
    }
  });
  // More than one, because the player's own base is counted too.
  EXPECT_GT(shownCounts[WorldShared::EntityType::Base], 1);
  EXPECT_FALSE(hasStrangers);
  EXPECT_GT(shownCounts[WorldShared::EntityType::AllianceHome], 0);
  EXPECT_EQ(shownCounts[WorldShared::EntityType::SacredSite], 3);
  // Looking up a missing key in the map adds it with a count of 0, so the three lookups above
  // already account for three entries. A fourth would mean that the overview shows another type.
  EXPECT_EQ(shownCounts.size(), 3u);
}

TEST(WorldTest, AbsentPlayersMakeRoomForNewcomers) {
  Backend backend;
  backend.Transact([](Call& call) {
    for (int i = 0; i < 140; ++i) {  // more than fit on the continent
      call.player = call.players.Create("device", std::to_string(i));
      call.players.BeginSession(call.player);
      Routes::Find("GET /world/data")->handler(call);
      // A failure here leaves only the lambda, so the expectations after the transaction still
      // run.
      ASSERT_TRUE(OwnBase(call)) << i;
    }
  });
  // The first player created has uid 1001 and has been idle the longest when space runs out.
  EXPECT_EQ(PositionOf(backend, "B-1001"), "") << "the base of somebody who is away must make room";
  EXPECT_FALSE(backend.State(1001).Has("session")) << "its player must sign in again to get a new position";
  RunHandler(backend, "GET /world/data", "{}", 1001);
  EXPECT_NE(PositionOf(backend, "B-1001"), "");
  // The bases that come with the map must not be the ones that make room.
  for (int uid = 2; uid <= 5; ++uid) EXPECT_NE(PositionOf(backend, fmt::format("B-{}", uid)), "");
}

}  // namespace
}  // namespace standins
