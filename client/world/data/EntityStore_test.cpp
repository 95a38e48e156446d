/*
 * Tests how EntityStore requests entities, filters march orders and reports the end of a shield.
 * The store is one shared instance, so each test hands it a new continent through
 * ContinentContextChanged, and the fixture takes it away at the end. Entity requests and orders
 * are collected first and leave when Tick raises the per-frame event, while the shield is checked
 * on the separate OnHuxTick.
 */
#include "client/world/data/EntityStore.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Time.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;
using WorldShared::EntityType;

struct EntityStoreTest : PlayerTest {
  static constexpr const char* kRoute = "/world/entitiesById/c1";
  static constexpr const char* kMarch = "/world/moveArmy/c1";

  EntityStoreTest() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<WorldManager>);
    Login();
  }
  ~EntityStoreTest() override { Dispatcher::Dispatch(ContinentContextChanged()); }

  void Tick() { NoxTimeManager::Instance().OnUpdate(); }
  // The text tells callers apart: Note("early ") records "early a" for entity a.
  EntityStore::OnFetchComplete Note(const char* who) {
    return [this, who](const EntityStore::Entity& entity) { fetched.push_back(who + entity->eid); };
  }

  EntityStore& store = EntityStore::Instance();
  std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  std::vector<std::string> fetched;
};

TEST_F(EntityStoreTest, FetchesUnknownOrOutdatedEntitiesOnce) {
  Reply(kRoute, Hux::JSON::Parse(R"([{"t": 1, "cid": "c1", "eid": "a", "ts": 5, "p": {"next": {"q": 1, "r": 1}}}])"));
  // Without a continent the request waits in the store, and the dispatch below makes it a real
  // one. As it came first, it is called back instead of "late".
  EXPECT_EQ(store.GetEntity("a", 30, Note("early ")), nullptr);
  Dispatcher::Dispatch(ContinentContextChanged{context});
  EXPECT_EQ(store.GetEntity("a", 30, Note("late ")), nullptr);
  EXPECT_EQ(store.GetEntity("gone"), nullptr);
  Tick();
  ASSERT_TRUE(Until(world, [&] { return !fetched.empty(); }));
  EXPECT_THAT(fetched, ElementsAre("early a"));
  EXPECT_EQ(Calls(kRoute).size(), 1u);
  const std::int64_t now = Hux::Time::Now();
  EXPECT_TRUE(store.WasGoneAfter("gone", now - 60));
  EXPECT_FALSE(store.WasGoneAfter("gone", now)) << "it may have come back since the request";
  EXPECT_FALSE(store.WasGoneAfter("a", now - 60));
  EXPECT_NE(store.GetEntity("a", 30), nullptr);
  EXPECT_EQ(store.GetEntity("a", 0), nullptr) << "a maximum age of 0 must ask for the entity again";
  // Any age will do here, so the known entity is returned although a new request for it is due.
  EXPECT_NE(store.GetEntity("a"), nullptr);
  Tick();
  EXPECT_TRUE(Until(world, [&] { return Calls(kRoute).size() == 1; }));

  Dispatcher::Dispatch(ContinentContextChanged());
  store.GetEntity("a", EntityStore::kAnyAge, Note("again "));
  // The context still holds "a" from before, so the callback runs during this dispatch, with no
  // Tick or reply needed.
  Dispatcher::Dispatch(ContinentContextChanged{context});
  EXPECT_EQ(fetched.back(), "again a") << "an entity that is known already must be reported immediately";
}

TEST_F(EntityStoreTest, OnlyArmiesMarchAndOnlyToAllowedHexes) {
  const DataForTest whoMayCamp{{"Commanders.json", R"({"scout": {"id": "scout", "classId": "ranger"}})"},
                               {"CommanderClasses.csv", "id,validActions\nranger,Encamp\n"}};
  for (const auto& [type, eid] : {std::pair(EntityType::Army, "army"), {EntityType::Base, "base"}}) {
    const auto entity = EntityForTest(type, eid, {2, 2}, 1001);
    entity->configId = "scout";
    context->caches().AddOrUpdate(entity);
  }
  Dispatcher::Dispatch(ContinentContextChanged{context});
  Dispatcher::Dispatch(MoveArmyToHex{"base", {5, 5}});
  Dispatcher::Dispatch(MoveArmyToHex{"nobody", {5, 5}});
  Dispatcher::Dispatch(MoveArmyToHex{"army", {99, 99}});
  // Destinations are queued by army, so without this Tick the next order would replace the one to
  // {99, 99} before it was judged.
  Tick();
  Dispatcher::Dispatch(MoveArmyToHex{"army", {5, 5}});
  Dispatcher::Dispatch(MoveArmyToHex{"army", {6, 6}});
  Tick();
  Tick();
  ASSERT_TRUE(Until(world, [&] { return !Calls(kMarch).empty(); }));
  std::vector<std::int64_t> marches;
  for (const Call& call : TakeCalls()) {
    if (call.path == kMarch) marches.push_back(call.body["dest_q"].Integer());
  }
  // A refused order would show up as a 5 or a 99, and the replaced one as a 5.
  EXPECT_THAT(marches, ElementsAre(6)) << "only the later of two orders in a row must be sent";
}

TEST_F(EntityStoreTest, NotifiesOnceWhenAShieldHasEnded) {
  int ended = 0;
  struct Listener {
    int& ended;
    void OnShieldDown(const ShieldDown&) { ++ended; }
  } listener{ended};
  Dispatcher::RegisterHandler(&listener, &Listener::OnShieldDown);
  const auto base = EntityForTest(EntityType::Base, "home", {2, 2}, LocalPlayerUtils::uid());
  WorldShared::EntityAttribute& shield = base->attributes.emplace_back();
  shield.type = "attack_shield";
  shield.expireTS = context->clock().GetTime() + 60'000;
  context->caches().AddOrUpdate(base);
  Dispatcher::Dispatch(ContinentContextChanged{context});
  // This tick has to see the shield, since its end is reported only as a change from shielded to
  // unshielded.
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_EQ(ended, 0);
  base->attributes.clear();
  NoxTimeManager::Instance().OnHuxTick();
  // The second tick finds the shield down already and must stay silent.
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_EQ(ended, 1);
  // The listener is a local, so the dispatcher must not keep it past the test.
  Dispatcher::UnregisterHandler(&listener, &Listener::OnShieldDown);
}

}  // namespace
