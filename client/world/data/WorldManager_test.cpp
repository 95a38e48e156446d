/*
 * Checks how WorldManager turns backend replies into callbacks, stored entities and events. Most
 * tests share a fixture that logs in with canned data, gives the manager a test continent and
 * drops the calls made so far, so that a test counts only its own requests. Replies arrive while
 * the world runs, so a test sets the reply first, then calls the manager, and waits with Until
 * before it checks the outcome. The last test uses LocalBackendTest instead and decodes real map
 * data.
 */
#include "client/world/data/WorldManager.h"

#include <gmock/gmock.h>

#include "client/army/rallies/RallyActions.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/world/ArmyCommands.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/hub/Response.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/SectorAPI.h"

namespace {

using Hux::JSON;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using WorldShared::EntityType;

// The component list and the login data must be set before Login, and the manager can be looked up
// only after it. In the login data, userEntities is a string that itself holds JSON, so it has to
// be parsed a second time.
struct WorldManagerTest : Hux::Zentro::FixedRepliesTest {
  WorldManagerTest() {
    config.GameComponents = {Hux::Zentro::CreateManager<WorldManager>};
    loginData = JSON::Parse(R"({"cid": "c1", "mapId": "m1", "userEntities": "[{\"eid\": \"home\", \"t\": 0}]"})");
    Login();
    manager().SetPrimaryContinentContext(continent);
    TakeCalls();
  }

  static WorldManager& manager() { return *Hux::Zentro::Hub::Find<WorldManager>(); }

  // Members are initialized before the constructor's body runs, so this configuration is already
  // in place at Login. The threshold of 30 is what RequestsStealableGoodsOnce moves the clock by.
  const DataForTest data{{"client_config.json", R"({"StealableGoodsRequestThreshold": 30})"}};
  const std::shared_ptr<ClientContinentContext> continent = ClientContinentForTest();
};

TEST_F(WorldManagerTest, ReturnsTheLoginDataOnce) {
  EXPECT_EQ(manager().CID, "c1");
  EXPECT_EQ(manager().MapId, "m1");
  EXPECT_THAT(manager().GetInitialLocalEntities(), SizeIs(1));
  // The first call hands the entities over, so a second caller gets an empty list.
  EXPECT_THAT(manager().GetInitialLocalEntities(), IsEmpty());
}

TEST_F(WorldManagerTest, KeepsTheContinentIfAReplyNamesNoOther) {
  std::string reportedError;
  manager().ChangeContinent("c2", /*joinAlliance=*/true, [&](const std::string& error) { reportedError = error; });
  // The callback must run with a non-empty error, otherwise Until fails. CID and MapId then still
  // have their values from the login.
  EXPECT_TRUE(Until(world, [&] { return !reportedError.empty(); }));
  EXPECT_EQ(manager().CID, "c1");
  EXPECT_EQ(manager().MapId, "m1");
}

// Each expected text is a kind, a comma and the error. The kind is the eid of a MoveArmyResponse,
// "plain" for a response of another class, or "none" for a null one. An unknown type thus still
// yields a response, while a field that can't be read ("entities": 5) or a missing type yields
// null.
TEST_F(WorldManagerTest, ReadsAResponseAsTheClassThatItNames) {
  struct Case {
    const char* reply;
    std::string result;
  };
  const Case cases[] = {
      {R"({"result": {"type": "WorldShared.MoveArmyResponse", "eid": "a1"}})", "a1, "},
      {R"({"result": {"type": "WorldShared.MoveArmyResponse", "eid": "a1", "fatal": false}, "err": "far"})", "a1, far"},
      {R"({"result": {"type": "WorldShared.Nobody"}})", "plain, "},
      {R"({"result": {"type": "WorldShared.MoveArmyResponse", "entities": 5}})",
       "none, " + Hux::Zentro::Response::UnknownError()},
      {R"({"result": {"fatal": false}, "err": "far"})", "none, far"},
      {R"({"result": {}})", "nothing"},
  };
  for (const auto& [reply, expected] : cases) {
    ReplyText("/world/repairBase/c1", reply);
    // Stays as it is if the callback never runs, which is what the last case, an empty result,
    // expects.
    std::string result = "nothing";
    bool isOver = false;
    manager().RepairBase("c1", "home", [&](const std::string& error, const WorldManager::Response& response) {
      const auto* move = dynamic_cast<const WorldShared::MoveArmyResponse*>(response.get());
      result = (move ? move->eid.value_or("") : response ? "plain" : "none") + ", " + error;
    });
    // Since one case has no callback to wait for, a second request marks the end: once it is
    // answered, the reply to RepairBase is taken to be handled too.
    Hux::Zentro::Hub::Instance()->ApiEndPoint()->Get("/last", {}, [&](const std::string&) { isOver = true; });
    ASSERT_TRUE(Until(world, [&] { return isOver; }));
    EXPECT_EQ(result, expected) << reply;
  }
}

TEST_F(WorldManagerTest, UsesAnItemAndUpdatesTheArmy) {
  Reply("/world/useItem/UseItemCommand/c1",
        JSON::Parse(R"({"type": "WorldShared.UseItemResponse", "entity": {"eid": "a1", "t": 1, "ts": 5, "cid": "c1",
                        "pos": {"prev": {"q": 2, "r": 2}, "next": {"q": 2, "r": 2}}}})"));
  // Gets one entry for each finished call, an empty one on success, so its size tells how many
  // calls are over.
  std::vector<std::string> errors;
  const auto onError = [&](const std::string& error) { errors.push_back(error); };
  manager().UseItem(continent, "horn", "a1", {2, 2}, onError);
  ASSERT_TRUE(Until(world, [&] { return errors.size() == 1; }));
  EXPECT_TRUE(continent->continent().TryGetEntity("a1"));
  // The command travels as JSON text within the body, hence the second parse. The fixture has
  // dropped the calls of the login, so the first one here is UseItem.
  EXPECT_EQ(JSON::Parse(TakeCalls().front().body["cmdData"].Text())["itemId"].Text(), "horn");

  // With a message in the reply, the callback gets "no" as its error, and the entity that came
  // along must not reach the continent.
  Reply("/world/useItem/UseItemCommand/c1",
        JSON::Parse(R"({"type": "WorldShared.UseItemResponse", "msg": "no", "entity": {"eid": "a2", "t": 1}})"));
  manager().UseItem(continent, "horn", "a2", {2, 2}, onError);
  ASSERT_TRUE(Until(world, [&] { return errors.size() == 2; }));
  EXPECT_THAT(errors, ElementsAre("", "no"));
  EXPECT_FALSE(continent->continent().TryGetEntity("a2"));
}

TEST_F(WorldManagerTest, RequestsStealableGoodsOnce) {
  std::vector<std::string> responses;
  // The parameter is the total number of answers since the start of the test, not the number
  // expected from this call.
  const auto fetchGoods = [&](std::size_t answers) {
    manager().GetStealableGoods(8, [&](const WorldManager::StealableGoods& goods, std::int64_t uid) {
      responses.push_back(std::to_string(uid) + (goods ? goods->at(0).data : " unknown"));
    });
    return Until(world, [&] { return responses.size() == answers; });
  };
  // A failure gives the callback null goods, noted as "8 unknown". It must not be remembered as an
  // answer, or the next call would send no request.
  ReplyWithError("/world/fetchTargetInfo/c1", "^Not now.");
  EXPECT_TRUE(fetchGoods(1));
  Reply("/world/fetchTargetInfo/c1",
        JSON::Parse(R"({"stealableResources": [{"type": "inv", "data": "wood", "quantity": 3}]})"));
  // An empty callback is allowed. This call comes right before another for the same uid, and both
  // must share one request.
  manager().GetStealableGoods(8, {});
  EXPECT_TRUE(fetchGoods(2));
  EXPECT_TRUE(fetchGoods(3));
  EXPECT_THAT(responses, ElementsAre("8 unknown", "8wood", "8wood"));
  // Four calls of GetStealableGoods led to two requests: the one that failed and the one that
  // brought the wood.
  EXPECT_THAT(TakeCalls(), SizeIs(2));
  // Moves the clock by exactly the configured threshold; from then on the goods count as outdated
  // and are requested again.
  Hux::Time::SetNow(Hux::Time::Now() + 30);
  EXPECT_TRUE(fetchGoods(4));
  EXPECT_THAT(TakeCalls(), SizeIs(1));
}

TEST_F(WorldManagerTest, RefreshesWhenReturningToTheForeground) {
  // Both lists are JSON within strings. The null among the entities must be skipped, so that one
  // entity is left of two entries.
  Reply("/world/entities/c1", JSON::Parse(R"({"userEntities": "[null, {\"eid\": \"a1\", \"t\": 1}]",
                                              "activeRallies": "[{\"leaderEntity\": {\"eid\": \"a2\"}}]"})"));
  std::size_t rallies = 0, entities = 0;
  // Kept in a variable because the same handler is needed again to unregister it. It refers to a
  // local variable, so it must be unregistered before the test ends.
  const ReactiveViewLayer::Dispatcher::Handler<SetActiveRallies> onRallies = [&](const SetActiveRallies& action) {
    rallies = action.activeRallies.size();
  };
  ReactiveViewLayer::Dispatcher::RegisterHandler(this, onRallies);
  manager().onLocalEntitiesReceived += [&](const WorldManager::Entities& list) { entities = list.size(); };
  manager().OnEnteredForeground();
  EXPECT_TRUE(Until(world, [&] { return entities == 1; }));
  ReactiveViewLayer::Dispatcher::UnregisterHandler(this, onRallies);
  EXPECT_EQ(rallies, 1u);
  // The reply has no mapId, and the known one must survive that.
  EXPECT_EQ(manager().MapId, "m1");

  manager().Startup();
  TakeCalls();
  manager().OnEnteredForeground();
  // There is no callback to wait for when nothing is sent, so a few frames give a wrong request
  // the time to show up.
  world.RunFrames(3);
  EXPECT_THAT(TakeCalls(), IsEmpty()) << "nothing must be fetched before the continent is loaded";
}

// The stored record has ts 10. A move with ts 9 and an empty message both leave the very same
// object in place; ts 11 replaces it, and the base is then at {8, 8}.
TEST_F(WorldManagerTest, UpdatesATeleportedBaseUnlessItKnowsANewerRecord) {
  const auto base = EntityForTest(EntityType::Base, "home", {3, 4}, 7, 10);
  continent->caches().AddOrUpdate(base);
  engine::Json movedBase = engine::WriteRecord(*EntityForTest(EntityType::Base, "home", {8, 8}, 7, 9));
  manager().Async("EntityTeleported", movedBase);
  EXPECT_EQ(continent->continent().TryGetEntity("home"), base);
  manager().Async("EntityTeleported", {});
  EXPECT_EQ(continent->continent().TryGetEntity("home"), base);
  movedBase.Set("ts", 11);
  manager().Async("EntityTeleported", movedBase);
  EXPECT_EQ(continent->continent().TryGetEntity("home")->pos.next, (HexPos{8, 8}));
}

using LoadContinentTest = LocalBackendTest;

TEST_F(LoadContinentTest, LoadsTheContinent) {
  LogIn();
  auto& world = *hub().GetManager<WorldManager>();
  std::shared_ptr<WorldShared::ContinentData> continent;
  engine::Bytes types, tiers;
  world.LoadContinentConfig(world.MapId, [&](const auto& loaded) { continent = loaded; });
  world.LoadHexTypes(world.MapId, [&](const engine::Bytes& loaded) { types = loaded; });
  world.LoadHexTiers(world.MapId, [&](const engine::Bytes& loaded) { tiers = loaded; });
  // The three loads may finish in any order, so the test waits until each has delivered something.
  ASSERT_TRUE(Until([&] { return continent && !types.empty() && !tiers.empty(); }));
  EXPECT_EQ(continent->cid, world.CID);
  EXPECT_EQ(WorldShared::HexTypeMap(types).Width(), continent->Width());
  EXPECT_EQ(WorldShared::TierMap(tiers).Height(), continent->Height());

  SectorAPI sectors(*hub().ApiEndPoint());
  std::optional<WorldShared::SectorData> home;
  // The sector's id must be known before its data can be requested, hence the nested callbacks. A
  // reply without an id leads to a request for -1.
  sectors.RequestSectorId([&](const std::string&, const engine::Json& reply) {
    sectors.GetSectorData(reply["id"].Integer(-1),
                          [&](const std::string&, const WorldShared::SectorData& sector) { home = sector; });
  });
  ASSERT_TRUE(Until([&] { return home.has_value(); }));
  bool isHome = false;
  for (const auto& [eid, entity] : home->entities) isHome |= entity->uid == LocalPlayerUtils::uid();
  EXPECT_TRUE(isHome);
}

}  // namespace
