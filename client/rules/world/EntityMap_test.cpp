/*
 * Checks that entities and objects are found on their hex after being added, moved and removed,
 * and that invalid calls leave the maps as they were. The entity tests run once with the array map
 * and once with the dictionary map, so a difference between the two fails one of the runs.
 * Entities are matched by id, so a second record with the same id stands for the same entity after
 * a move.
 */
#include "client/rules/world/EntityMap.h"

#include <gmock/gmock.h>

namespace WorldShared {
namespace {

using testing::ElementsAre;

// Both kinds of maps must behave alike.
template <class Map>
struct EntityMapTest : testing::Test {
  // The maps own a unique_ptr and can't be copied; returning a fresh temporary builds `map` in
  // place.
  static auto Make() {
    if constexpr (std::is_default_constructible_v<Map>) {
      return Map();
    } else {
      return Map(16, 16);
    }
  }
  std::shared_ptr<EntityData> Entity(std::string eid, HexPos pos) {
    return std::make_shared<EntityData>(EntityType::Army, "", 1, std::move(eid), EntityFaction::Neutral,
                                        EntityPosData(pos, pos, 0, 0));
  }
  Map map = Make();
};
using EntityMaps = testing::Types<ArrayEntityMap, DictionaryEntityMap>;
TYPED_TEST_SUITE(EntityMapTest, EntityMaps);

TYPED_TEST(EntityMapTest, FilesEntitiesWhereTheyAre) {
  auto& map = this->map;
  const auto a = this->Entity("a", {1, 2});
  const auto b = this->Entity("b", {1, 2});
  const auto moved = this->Entity("a", {3, 4});
  map.Update(a);
  map.Update(b);
  EXPECT_THAT(map.Get({1, 2}), ElementsAre(a, b));
  map.Update(moved);
  EXPECT_THAT(map.Get({1, 2}), ElementsAre(b));
  EXPECT_THAT(map.Get({3, 4}), ElementsAre(moved));
  EXPECT_EQ(map.GetCachedPos(*a), (HexPos{3, 4}));

  // `a` still says {1, 2}, but its id is now stored at {3, 4}, so Remove refuses it.
  EXPECT_THROW(map.Remove(*a), std::runtime_error);
  EXPECT_FALSE(map.TryToRemoveFrom({1, 2}, *moved));
  EXPECT_TRUE(map.TryToRemoveFrom({3, 4}, *moved));
  EXPECT_EQ(map.GetCachedPos(*a), HexPos::Invalid);
  EXPECT_TRUE(map.Get({3, 4}).empty());
  EXPECT_TRUE(map.Get({-1, 0}).empty());
  EXPECT_TRUE(map.Get({16, 0}).empty());
}

TEST(ArrayEntityMap, RejectsPositionsOutsideTheContinent) {
  ArrayEntityMap map(4, 4);
  const auto entity = std::make_shared<EntityData>();
  map.Update(entity);
  const auto moved = std::make_shared<EntityData>();
  moved->pos.next = {4, 0};
  // Both records share the default id, so this is a move to q=4, just past the last column 3. The
  // first record must stay where it was.
  EXPECT_THROW(map.Update(moved), std::runtime_error);
  EXPECT_THAT(map.Get({0, 0}), ElementsAre(entity));
}

TEST(ObjectMap, HoldsOneObjectOnEachHex) {
  ArrayObjectMap map(4, 4);
  std::string events;
  map.OnObjectAdded += [&](HexPos pos) { events += "+" + pos.ToString(); };
  map.OnObjectRemoved += [&](HexPos pos) { events += "-" + pos.ToString(); };
  const auto tree = std::make_shared<ObjectData>(ObjectType::Harvestable, "", "1", "tree", HexPos{1, 1});
  const auto rock = std::make_shared<ObjectData>(ObjectType::Harvestable, "", "2", "rock", HexPos{1, 1});
  map.Add(tree);
  EXPECT_THROW(map.Add(rock), std::runtime_error);
  // The hex is occupied, but by `tree`, so removing `rock` fails.
  EXPECT_THROW(map.Remove(*rock), std::runtime_error);
  EXPECT_EQ(map.Get({1, 1}), tree);
  map.Remove(*tree);
  EXPECT_EQ(map.Get({1, 1}), nullptr);
  EXPECT_EQ(events, "+(1,1)-(1,1)");
  rock->pos = {4, 0};
  EXPECT_THROW(map.Add(rock), std::runtime_error);
}

}  // namespace
}  // namespace WorldShared
