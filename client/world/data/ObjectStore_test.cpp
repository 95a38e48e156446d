/*
 * Tests fetching, a change of continent and the list of objects in view. The store is a shared
 * instance, so the fixture clears its continent before and after each test. Requests leave when
 * Tick raises the per-frame event, which the store hears only once RegionInitialized or
 * WorldInitialized has been dispatched. Callbacks record who asked and what arrived, so the tests
 * can tell which of several callers was served.
 */
#include "client/world/data/ObjectStore.h"

#include <gmock/gmock.h>

#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;

struct ObjectStoreTest : PlayerTest {
  static constexpr const char* kRoute = "/world/objectsById/c1";

  ObjectStoreTest() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<WorldManager>);
    Login();
    Dispatcher::Dispatch(ContinentContextChanged());  // clears the continent of earlier tests
  }
  ~ObjectStoreTest() override {
    // The shutdown empties the published state and the next dispatch drops the store's own
    // context. With only one of them, something of this continent would reach the next test.
    Dispatcher::Dispatch(WorldShutdown());
    Dispatcher::Dispatch(ContinentContextChanged());
  }

  void Tick() { NoxTimeManager::Instance().OnUpdate(); }
  ObjectStore::OnFetchComplete Note(const char* who) {
    return [this, who](const ObjectStore::Object& object) { fetched.push_back(who + object->oid); };
  }
  static std::vector<std::string> Shown() {
    std::vector<std::string> ids;
    for (const auto& object : ObjectStore::Instance().GetState()->Objects()) ids.push_back(object->oid);
    return ids;
  }

  ObjectStore& store = ObjectStore::Instance();
  std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  std::vector<std::string> fetched;
};

TEST_F(ObjectStoreTest, FetchesObjectsWithOneRequestPerFrame) {
  // The store dereferences every object it receives, so the null entry has to be dropped before it
  // gets there. "gone" is left out of the reply on purpose.
  Reply(kRoute, Hux::JSON::Parse(R"([{"cid": "c1", "oid": "a", "pos": {"q": 1, "r": 1}}, null,
                                     {"cid": "c1", "oid": "b", "pos": {"q": 5, "r": 5}}])"));
  Dispatcher::Dispatch(RegionInitialized());
  EXPECT_EQ(store.GetObject("a", Note("early ")), nullptr) << "no object may be known without a continent";
  Dispatcher::Dispatch(ContinentContextChanged{context});
  store.GetObject("a", Note("late "));
  store.GetObject("b", Note("late "));
  store.GetObject("gone", Note("late "));
  Tick();
  // The first Tick took all the ids, so this one has nothing to send.
  Tick();
  ASSERT_TRUE(Until(world, [&] { return fetched.size() == 2; }));
  EXPECT_THAT(fetched, ElementsAre("early a", "late b"));
  EXPECT_EQ(store.GetObject("a")->pos, HexPos(1, 1));
  // Still within the ten seconds before a retry, so this adds no request.
  store.GetObject("gone");
  Tick();
  EXPECT_EQ(Calls(kRoute).size(), 1u);
  world.RunFrames(110);  // eleven seconds
  store.GetObject("gone");
  Tick();
  EXPECT_TRUE(Until(world, [&] { return Calls(kRoute).size() == 2; }))
      << "a missing object must be asked for again later";
}

TEST_F(ObjectStoreTest, IgnoresObjectsOfThePreviousContinent) {
  Reply(kRoute, Hux::JSON::Parse(R"([{"cid": "c1", "oid": "a", "pos": {"q": 1, "r": 1}}])"));
  Dispatcher::Dispatch(RegionInitialized());
  Dispatcher::Dispatch(ContinentContextChanged{context});
  store.GetObject("a", Note("there "));
  Tick();
  // Both continents have the id c1, so only the identity of the context shows that the first reply
  // is outdated.
  const auto next = ClientContinentForTest();
  Dispatcher::Dispatch(ContinentContextChanged{next});
  store.GetObject("a", Note("here "));
  // Gives the reply to the first request time to come in. The request for "here" waits for the
  // next Tick, so nothing may be called back yet.
  world.RunFrames(10);
  EXPECT_THAT(fetched, IsEmpty());
  Tick();
  ASSERT_TRUE(Until(world, [&] { return !fetched.empty(); }));
  EXPECT_THAT(fetched, ElementsAre("here a"));
}

TEST_F(ObjectStoreTest, ListsObjectsInViewWhileTheMapIsOpen) {
  int changes = 0;
  const engine::Action<> count = [&] { ++changes; };
  store.onChanged += count;
  Dispatcher::Dispatch(ContinentContextChanged{context});
  for (int visit = 0; visit < 2; ++visit) {
    Dispatcher::Dispatch(WorldInitialized());
    context->caches().AddOrUpdate(ObjectForTest(WorldShared::ObjectType::Harvestable, "wood", {4, 4}));
    context->caches().activeObjects.AddRef("wood");
    // In view, but without an object, so the list must leave it out.
    context->caches().activeObjects.AddRef("unknown");
    EXPECT_THAT(Shown(), ElementsAre("wood"));
    changes = 0;
    context->caches().activeObjects.RemoveRef("wood");
    // The store subscribed on the context change and again on WorldInitialized, and must still
    // notify only once.
    EXPECT_EQ(changes, 1) << "visit " << visit;
    EXPECT_THAT(Shown(), IsEmpty());
    // With wood in view again, the empty list below has to come from the shutdown.
    context->caches().activeObjects.AddRef("wood");
    Dispatcher::Dispatch(WorldShutdown());
    EXPECT_THAT(Shown(), IsEmpty());
  }
  // The handler refers to a local variable, while the store lives on after the test.
  store.onChanged -= count;
}

}  // namespace
