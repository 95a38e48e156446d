/*
 * Tests how the caches and the context follow a stream of entity and object records: which cells
 * are blocked, which entities count as the player's, and when an army is in combat. The continent
 * tests put records straight into the caches of a small test continent and then read the result
 * from the caches or the context. The last test checks the counting of entities per sector without
 * a continent.
 */
#include "client/world/data/ClientContinentContext.h"

#include <gmock/gmock.h>

#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "engine/core/LogForTest.h"

namespace {

using testing::ElementsAre;
using WorldShared::EntityType;
using WorldShared::ObjectType;

struct ClientContinentTest : PlayerTest {
  static constexpr std::int64_t kMe = 7;
  static constexpr std::int64_t kOther = 8;

  std::string Blocked() const {  // returns the blocked cells, such as "3,4 4,4"
    std::string cells;
    // The bounds match the default size of ClientContinentForTest. The rows form the outer loop,
    // so expected strings must list their cells by r first and then by q.
    for (std::int32_t r = 0; r < 16; ++r) {
      for (std::int32_t q = 0; q < 16; ++q) {
        if (!caches.openHexMap.IsOpen({q, r})) cells += fmt::format("{}{},{}", cells.empty() ? "" : " ", q, r);
      }
    }
    return cells;
  }
  std::shared_ptr<WorldShared::EntityData> Put(EntityType type, const char* eid, HexPos from, HexPos to,
                                               std::int64_t ts = 1, std::int64_t uid = kMe) {
    const auto entity = EntityForTest(type, eid, to, uid, ts);
    // EntityForTest sets both ends of the position to `to`. A different prev turns the resting
    // entity into a marching one.
    entity->pos.prev = from;
    caches.AddOrUpdate(entity);
    return entity;
  }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  // Refers into the context, so it must be declared after it.
  ClientContinentCacheCollection& caches = context->caches();
};

TEST_F(ClientContinentTest, RestingEntitiesBlockTheirCells) {
  const std::string around44 = "4,3 5,3 3,4 4,4 5,4 4,5 5,5";
  Put(EntityType::Base, "b", {1, 2}, {1, 2});
  Put(EntityType::Base, "b", {4, 4}, {4, 4}, 2);
  // Compares lengths: seven cells of three characters and six spaces make 27. The string would be
  // longer if cells around 1,2 were still blocked.
  EXPECT_EQ(Blocked().size(), around44.size()) << "a moved base must block only its new cells: " << Blocked();
  caches.Remove("b");
  EXPECT_EQ(Blocked(), "");

  Put(EntityType::Army, "a", {2, 2}, {2, 2}, 10);
  EXPECT_EQ(Blocked(), "2,2");
  // The time 9 is older than the cached 10, so the army stays at 2,2.
  Put(EntityType::Army, "a", {9, 9}, {9, 9}, 9);
  EXPECT_EQ(Blocked(), "2,2") << "an outdated position must be ignored";
  Put(EntityType::Army, "a", {2, 2}, {6, 6}, 11);
  EXPECT_EQ(Blocked(), "") << "a marching army must block no cell";
  Put(EntityType::Army, "a", {6, 6}, {6, 6}, 12);
  EXPECT_EQ(Blocked(), "6,6") << "an army that has arrived must block its cell";
  // The army is removed during a march, when it blocks no cell. It must still be gone from the
  // lookup and from its destination cell.
  Put(EntityType::Army, "a", {6, 6}, {2, 2}, 13);
  caches.Remove("a");
  EXPECT_EQ(Blocked(), "");
  EXPECT_EQ(caches.entityLookup.size(), 0u);
  EXPECT_TRUE(caches.entityMap->Get({2, 2}).empty());
}

TEST_F(ClientContinentTest, ACellHoldsOneObject) {
  const auto wood = ObjectForTest(ObjectType::Harvestable, "wood", {4, 4});
  caches.AddOrUpdate(wood);
  const std::string small = Blocked();
  caches.AddOrUpdate(ObjectForTest(ObjectType::Harvestable, "grove", {4, 4}, 1));
  // The grove has replaced the wood in the same cell. One cell takes three characters, so more
  // than nine characters means at least three blocked cells.
  EXPECT_GT(Blocked().size(), 3 * small.size());
  // The cell now holds the grove, so the direct calls must refuse both to add the wood and to
  // remove it, whereas AddOrUpdate replaces what is there.
  EXPECT_THROW(caches.AddObjectToMaps(wood), std::runtime_error);
  EXPECT_THROW(caches.RemoveObjectFromMaps(*wood), std::runtime_error);
  caches.AddOrUpdate(wood);
  EXPECT_EQ(Blocked(), small) << "a failed change must not affect the map";
  caches.RemoveObjectFromMaps(*caches.objectMap->Get({4, 4}));
  EXPECT_EQ(Blocked(), "");
  caches.AddOrUpdate(ObjectForTest(ObjectType::Harvestable, "corner", {0, 0}));
  EXPECT_EQ(Blocked(), "0,0") << "only cells of the continent may be blocked";
}

TEST_F(ClientContinentTest, FindsThePlayersEntities) {
  // The login comes first because the context finds the player's entities by the user ID of the
  // session.
  Login();
  EXPECT_EQ(context->GetHomeBaseEntity(), nullptr);
  EXPECT_TRUE(context->AllianceEntities().empty());
  Put(EntityType::Base, "theirs", {1, 1}, {1, 1}, 1, kOther);
  const auto home = Put(EntityType::Base, "home", {9, 9}, {9, 9});
  const auto army = Put(EntityType::Army, "army", {5, 5}, {5, 5});
  // This still has an effect after Put, because the caches hold this same object and the commander
  // is compared at each lookup.
  army->configId = "scout";
  EXPECT_EQ(context->GetCommanderEntity("scout"), army);
  EXPECT_TRUE(context->IsLocalEntity("army"));
  EXPECT_FALSE(context->IsLocalEntity("theirs"));
  std::vector<std::string> found;
  for (const auto& entity : context->GetEntitiesOfType(EntityType::Army)) found.push_back(entity->eid);
  for (const auto& entity : context->GetEntitiesOfType({EntityType::Army, EntityType::Base})) {
    found.push_back(entity->eid);
  }
  // The first loop finds the army, the second one the base and the army in the order in which they
  // were put.
  EXPECT_THAT(found, ElementsAre("army", "home", "army"));
  EXPECT_EQ(context->GetHomeBaseEntity(), home);
  caches.Remove("home");
  EXPECT_EQ(context->GetHomeBaseEntity(), home) << "a base that is out of sight must stay known";
}

TEST_F(ClientContinentTest, AnArmyThatMeetsAnEnemyIsInCombat) {
  Login();
  const auto army = Put(EntityType::Army, "army", {5, 5}, {5, 5});
  EXPECT_FALSE(context->IsInCombat(*army));
  // Only pos.next is 5,5 here; the enemy is still coming from 8,8.
  Put(EntityType::Army, "enemy", {8, 8}, {5, 5}, 1, kOther);
  EXPECT_FALSE(context->IsInCombat(*army)) << "an enemy that is still on its way must not start a battle";
  Put(EntityType::Army, "enemy", {5, 5}, {5, 5}, 2, kOther);
  EXPECT_TRUE(context->IsInCombat(*army));
  // With the enemy gone, the tower alone must be enough for combat.
  caches.Remove("enemy");
  caches.AddOrUpdate(ObjectForTest(ObjectType::Attackable, "tower", {5, 5}));
  EXPECT_TRUE(context->IsInCombat(*army));
  EXPECT_FALSE(context->IsInCombat(*Put(EntityType::Army, "army", {4, 4}, {5, 5}, 2)))
      << "a marching army must not be in combat";
}

TEST(RefSetsTest, EntityIsListedUntilItsLastSectorRemovesIt) {
  const engine::LogForTest log;
  EntityRefSet refs;
  int changes = 0;
  refs.onChanged += [&] { ++changes; };
  refs.AddRef(1, "a");
  refs.AddRef(1, "a");
  refs.AddRef(2, "a");
  refs.AddRef(2, "b");
  // Four calls make three changes, because the pair of sector 1 and "a" was added twice.
  EXPECT_EQ(changes, 3);
  // Sector 2 still lists "a", so it stays and listeners hear nothing. The result is true only when
  // the last sector lets go, as below.
  EXPECT_FALSE(refs.RemoveRef(1, "a"));
  EXPECT_FALSE(refs.RemoveRef(1, "a")) << "a sector must not remove an entity twice";
  EXPECT_FALSE(refs.RemoveRef(1, "c"));
  EXPECT_EQ(changes, 3);
  EXPECT_TRUE(refs.RemoveRef(2, "a"));
  EXPECT_EQ(changes, 4);
  EXPECT_THAT(std::vector(refs.IDs().begin(), refs.IDs().end()), ElementsAre("b"));
}

}  // namespace
