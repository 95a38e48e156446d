/*
 * Tests how the sector requester keeps a continent's caches in step with the world server's sector
 * records, and when it asks for them. Push delivers records through the portal's message handler,
 * while NextRequest reads back, in order, what the requester sent to the local backend. Sectors
 * are 16 hexes wide and numbered row by row, so {2, 1} has index 1 * 4 + 2 = 6. The last test adds
 * the camera and SectorStore on top.
 */
#include "client/world/data/SectorDataRequester.h"

#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/SectorStore.h"
#include "client/world/data/WorldManager.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

namespace {

using engine::Json;
using testing::ElementsAre;
using testing::IsEmpty;
using WorldShared::EntityType;
using WorldShared::ObjectType;
using WorldShared::SectorData;
using WorldShared::SectorPos;

// The continent has 4 x 4 sectors, like the backend's.
struct SectorTest : LocalBackendTest {
  SectorTest() {
    LogIn();
    engine::time::SetFixedStep(0.1f);
    requester().SetContext(context);
    game.RunFrames(3);
  }

  static SectorDataRequester& requester() { return *SectorDataRequester::GetInstance(); }
  std::shared_ptr<SectorData> Sector(SectorPos pos, std::int64_t ts) {
    auto sector = std::make_shared<SectorData>(pos);
    sector->ts = ts;
    return sector;
  }
  static void Put(SectorData& sector, const std::shared_ptr<WorldShared::EntityData>& entity) {
    sector.entities.Add(entity->eid, entity);
  }
  static void Put(SectorData& sector, const std::shared_ptr<WorldShared::ObjectData>& object) {
    sector.objects.Add(object->oid, object);
  }
  // Delivers the sectors as an update from the world server.
  void Push(const std::vector<std::shared_ptr<SectorData>>& sectors) {
    const std::string text = engine::WriteRecord(sectors).ToText();
    bool isHeard = false;
    const Hux::Action<const SectorDataRequester::Sector&> onFetched = [&](const auto&) { isHeard = true; };
    // Subscribes before the message is handled, so that an update raised during the call isn't
    // missed. The handler writes to a local variable and must be removed before Push returns.
    requester().onSectorDataUpdated += onFetched;
    hub().GetManager<PortalManager>()->HandleMessage(std::make_shared<Hux::Zentro::ProdderMessage>(
        Hux::Zentro::ProdderMessage::Properties{{"messageType", "sectorsChanged"}},
        std::vector<engine::Bytes>{{text.begin(), text.end()}}));
    // The first updated sector ends the wait, so a push of nothing but ignored sectors would fail
    // here.
    EXPECT_TRUE(Until([&] { return isHeard; }));
    requester().onSectorDataUpdated -= onFetched;
  }
  // Returns which sectors each request so far asked to fetch and to watch, such as "1fw 6w".
  std::vector<std::string> Requests() {
    // Rebuilt from the backend's whole call log each time, without the other portal messages;
    // NextRequest relies on earlier requests keeping their positions.
    std::vector<std::string> requests;
    for (const Json& call : CallsOf("portal")) {
      if (call["pmsgtype"].Text() != "sector-request") continue;
      std::string& text = requests.emplace_back();
      for (const Json& sector : call["sectors"].Items()) {
        text += fmt::format("{}{}{}{}", text.empty() ? "" : " ", sector["index"].Integer(),
                            sector["fetch"].Bool() ? "f" : "", sector["watch"].Bool() ? "w" : "");
      }
    }
    return requests;
  }
  // Waits for the next request. The game may have sent others by then; later calls return them.
  std::string NextRequest() {
    std::string next;
    EXPECT_TRUE(Until([&] {
      const std::vector<std::string> requests = Requests();
      if (requests.size() > takenRequests_) next = requests[takenRequests_];
      return !next.empty();
    }));
    ++takenRequests_;
    return next;
  }

  // Members are built in this order, before the constructor's body runs: the rules, then the
  // context, then the reference into it.
  const DataForTest data{
      kRequiredRules, {"client_config.json", R"({"ActiveSectorRefreshPeriod": 10, "ObservedSectorRefreshPeriod": 3000,
                                 "MinSectorRefreshDelay": 1, "BatchingDelay": 0.1})"}};
  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest(64, 16);
  ClientContinentCacheCollection& caches = context->caches();

 private:
  std::size_t takenRequests_ = 0;
};

TEST_F(SectorTest, CachesFollowTheSectors) {
  const auto firstSector = Sector({0, 0}, 5);
  const auto second = Sector({1, 0}, 5);
  Put(*firstSector, EntityForTest(EntityType::Base, "base", {1, 1}, 8, 5));
  Put(*firstSector, EntityForTest(EntityType::Army, "army", {3, 3}, 8, 5));
  Put(*firstSector, ObjectForTest(ObjectType::Harvestable, "wood", {2, 3}));
  Put(*second, EntityForTest(EntityType::Army, "army", {3, 3}, 8, 5));  // the same army, listed in both sectors
  // The null entry and {9, 9}, which lies outside the grid, must be skipped without losing the
  // sectors after them.
  Push({nullptr, Sector({9, 9}, 5), second, firstSector});
  ASSERT_TRUE(caches.entityLookup.Contains("base"));
  EXPECT_FALSE(caches.openHexMap.IsOpen({1, 1}));
  EXPECT_EQ(context->continent().GetObjectAt({2, 3})->oid, "wood");

  const auto laterSector = Sector({0, 0}, 6);
  Put(*laterSector, ObjectForTest(ObjectType::Harvestable, "grove", {2, 3}));
  // The first record has the timestamp that is already known, the second a newer one. The content
  // of timestamp 6 must win: no base, and "grove" in place of "wood" on the same hex.
  Push({Sector({0, 0}, 5), laterSector});
  EXPECT_FALSE(caches.entityLookup.Contains("base"));
  EXPECT_TRUE(caches.openHexMap.IsOpen({1, 1}));
  EXPECT_TRUE(caches.entityLookup.Contains("army")) << "an army that another sector still lists must stay";
  EXPECT_EQ(context->continent().GetObjectAt({2, 3})->oid, "grove");
  EXPECT_FALSE(caches.objectLookup.Contains("wood"));

  Push({Sector({1, 0}, 6)});
  EXPECT_FALSE(caches.entityLookup.Contains("army"));
  EXPECT_THAT(context->continent().GetEntitiesAtOrEnrouteTo({3, 3}), IsEmpty()) << "no trace of the army may remain";
}

TEST_F(SectorTest, ObjectMovesWhicheverSectorIsUpdatedFirst) {
  const auto putObject = [&](HexPos pos, std::int64_t ts) {
    // The column of the sector is q / 16: {2, 3} lies in sector {0, 0} and {20, 3} in {1, 0}. The
    // row is fixed at 0, so r must stay below 16.
    const auto sector = Sector({pos.q / 16, 0}, ts);
    Put(*sector, ObjectForTest(ObjectType::Harvestable, "wood", pos));
    return sector;
  };
  Push({putObject({2, 3}, 1)});
  // The sector that the object enters comes first, then the one it leaves. Clearing the old sector
  // must not delete the object, which has already moved. The next move tests the opposite order.
  Push({putObject({20, 3}, 2), Sector({0, 0}, 2)});
  EXPECT_TRUE(caches.objectLookup.Contains("wood"));
  EXPECT_EQ(context->continent().GetObjectAt({2, 3}), nullptr);
  Push({Sector({1, 0}, 3), putObject({2, 3}, 3)});
  EXPECT_EQ(caches.objectLookup.Get("wood"), context->continent().GetObjectAt({2, 3}));
  EXPECT_EQ(context->continent().GetObjectAt({20, 3}), nullptr);
  Push({Sector({0, 0}, 4)});
  EXPECT_FALSE(caches.objectLookup.Contains("wood"));
}

TEST_F(SectorTest, FetchesTheSectorToWhichThePlayersBaseMoves) {
  auto& world = *hub().GetManager<WorldManager>();
  world.SetPrimaryContinentContext(context);
  for (const auto& entity : world.GetInitialLocalEntities()) caches.AddOrUpdate(entity);
  hub().GetManager<PortalManager>()->Register("c1");
  const auto baseIsListed = [&] {
    const auto sector = requester().GetSectorData(
        WorldShared::ContinentUtils::HexToSector(*context, context->GetHomeBaseEntity()->pos.next));
    return sector && !context->LocalEntities().empty() && sector->entities.Find(context->LocalEntities()[0]->eid);
  };
  ASSERT_TRUE(Until(baseIsListed));
  for (int move = 0; move < 2; ++move) {  // the server chooses a random destination for each move
    const HexPos before = context->GetHomeBaseEntity()->pos.next;
    world.TeleportBase("c1", HexPos::Invalid, 2, [](const WorldManager::Response&) {});
    // Waits for the move first. Otherwise the next check could succeed at once with the old
    // sector, which still lists the base.
    EXPECT_TRUE(Until([&] { return context->GetHomeBaseEntity()->pos.next != before; }));
    EXPECT_TRUE(Until(baseIsListed));
  }
}

TEST_F(SectorTest, KeepsEntityThatIsKnownToBeElsewhere) {
  const auto sector = Sector({0, 0}, 5);
  Put(*sector, EntityForTest(EntityType::Base, "gone", {1, 1}, 8, 5));
  Put(*sector, EntityForTest(EntityType::Base, "moved", {9, 9}, 8, 5));
  Push({sector});
  // Both entities get newer positions than the sector gave them. "gone" stays inside sector {0,
  // 0}, while "moved" is now in sector {50 / 16, 50 / 16} = {3, 3}. The empty record that follows
  // may only remove what is believed to be in its own area.
  caches.AddOrUpdate(EntityForTest(EntityType::Base, "gone", {3, 3}, 8, 6));
  caches.AddOrUpdate(EntityForTest(EntityType::Base, "moved", {50, 50}, 8, 6));
  Push({Sector({0, 0}, 6)});
  EXPECT_FALSE(caches.entityLookup.Contains("gone"));
  EXPECT_TRUE(caches.entityLookup.Contains("moved"));
}

// For the player's own army, the sector of its destination decides. Unlike the other player's army
// in CachesFollowTheSectors, this one must go although sector {1, 0} still lists it.
TEST_F(SectorTest, PlayersArmyIsGoneIfItsDestinationDoesNotListIt) {
  constexpr std::int64_t kLatest = std::numeric_limits<std::int64_t>::max();  // the backend's own sectors are older
  const auto sectorOnTheWay = Sector({1, 0}, kLatest);
  Put(*sectorOnTheWay, EntityForTest(EntityType::Army, "returned", {3, 3}, LocalPlayerUtils::uid(), 5));
  Push({sectorOnTheWay});
  ASSERT_TRUE(caches.entityLookup.Contains("returned"));
  // Its timestamp equals that of the sector pushed next, so that sector can't prove that the army
  // is gone.
  caches.AddOrUpdate(EntityForTest(EntityType::Army, "new", {5, 5}, LocalPlayerUtils::uid(), kLatest));
  Push({Sector({0, 0}, kLatest)});
  EXPECT_TRUE(Until([&] { return !caches.entityLookup.Contains("returned"); }));
  EXPECT_TRUE(caches.entityLookup.Contains("new")) << "the sector must not remove an army that is newer";
}

TEST_F(SectorTest, IgnoresUpdatesOfAnotherContinent) {
  const auto lateSector = Sector({0, 0}, 9);
  const auto strangersArmy = EntityForTest(EntityType::Army, "stranger", {3, 3}, 8, 5);
  // The cid of a listed entity marks the sector as foreign. The whole record must then be dropped,
  // not just the army. The other sector in the push raises the event that Push waits for.
  strangersArmy->cid = "c0";
  Put(*lateSector, strangersArmy);
  Push({lateSector, Sector({1, 0}, 5)});
  EXPECT_FALSE(caches.entityLookup.Contains("stranger"));
  EXPECT_EQ(requester().GetSectorData({0, 0}), nullptr);
}

TEST_F(SectorTest, RequestsSectorsWhenTheyAreDue) {
  EXPECT_THAT(Requests(), IsEmpty()) << "nothing must be requested without observed sectors";
  requester().AddObservedSectorRef({1, 0});
  // References are counted: the sector appears once in the request, but it takes two removals to
  // stop watching it.
  requester().AddObservedSectorRef({1, 0});
  requester().AddObservedSectorRef({7, 7});  // outside of the continent
  EXPECT_EQ(NextRequest(), "1fw");
  const float startTime = engine::time::Game();
  requester().RemoveObservedSectorRef({1, 0});
  requester().FetchSector({2, 1});
  requester().FetchSector({2, 1});
  // Lies outside the grid, but 0 * 4 + 4 would give index 4, which is the valid sector {0, 1}. The
  // position must therefore be checked before it is turned into an index.
  requester().FetchSector({4, 0});
  EXPECT_EQ(NextRequest(), "6f 1w");
  EXPECT_EQ(NextRequest(), "6f 1w");
  EXPECT_GT(engine::time::Game() - startTime, 1) << "the same sector must not be fetched again at once";
  requester().RemoveObservedSectorRef({1, 0});
  // Sector 1 has lost its last reference and must no longer appear. The player's army needs no
  // reference: {20, 24} lies in sector {20 / 16, 24 / 16} = {1, 1}, which has index 5.
  caches.AddOrUpdate(EntityForTest(EntityType::Army, "mine", {20, 24}, LocalPlayerUtils::uid(), 1));
  EXPECT_EQ(NextRequest(), "5fw");
}

TEST_F(SectorTest, SectorsInViewFollowTheCamera) {
  engine::SceneObject::Create("Input")->Add<InputManager>();
  auto& cameras = WorldCameraStore::Instance();
  const std::string config = "Config/ScriptableObjects/WorldMapCameraConfig";
  const auto look = [&](HexPos pos) { cameras.CameraDirector()->ForceUpdate(HexGrid::HexToWorld(pos)); };
  cameras.Init(*engine::SceneObject::Create("World"), HexGrid::HexToWorld({0, 0}), HexGrid::HexToWorld({63, 63}),
               HexGrid::HexToWorld({2, 2}), WorldCameraMode::Local, {config, config, config});
  // SectorStore connects to the requester on this action; without it, the state checked below
  // would stay empty.
  ReactiveViewLayer::Dispatcher::Dispatch(WorldInitialized{});
  requester().StartRequestingActiveSectors();
  EXPECT_EQ(NextRequest(), "0fw 1fw 4fw 5fw");

  const auto sector = Sector({0, 0}, std::numeric_limits<std::int64_t>::max());
  Put(*sector, EntityForTest(EntityType::Army, "army", {3, 3}, 8, 5));
  Push({sector});
  EXPECT_TRUE(Until([&] { return caches.activeEntities.Contains("army"); })) << "an army in view must become active";
  const auto state = SectorStore::Instance().GetState();
  ASSERT_FALSE(state->ActiveSectors.empty());
  EXPECT_EQ(state->ActiveSectors.front(), requester().GetSectorData({0, 0}));

  // This hex lies in sector {3, 3}, at the corner of the continent. Sectors beyond the edge are
  // left out, and the others are listed row by row.
  look({56, 56});
  game.RunFrames(2);
  EXPECT_THAT(requester().ActiveSectors(),
              ElementsAre(SectorPos{2, 2}, SectorPos{3, 2}, SectorPos{2, 3}, SectorPos{3, 3}));
  EXPECT_FALSE(caches.activeEntities.Contains("army"));
  EXPECT_TRUE(caches.entityLookup.Contains("army"));
  // Index 10 is sector {2, 2}, which has just come into view. A wait that runs out only records a
  // failure, so the assertion is what ends the loop in that case.
  while (!engine::ContainsText(NextRequest(), "10fw"))
    ASSERT_FALSE(HasFailure());  // other sectors may be requested first
  requester().OverrideSectorRadius(0);
  game.RunFrames(2);
  EXPECT_THAT(requester().ActiveSectors(), ElementsAre(SectorPos{3, 3}));
  cameras.CloseWorldCamera();
  ReactiveViewLayer::Dispatcher::Dispatch(WorldShutdown{});
  EXPECT_THAT(SectorStore::Instance().GetState()->ActiveSectors, IsEmpty());
}

}  // namespace
