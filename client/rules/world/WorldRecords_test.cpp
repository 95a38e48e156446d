/*
 * Tests the records of the world and the lookup built on them. Sectors are read from text with
 * short keys and written back, rallies are asked what they defend, and spawners are added and
 * removed with the conflicts that must be refused.
 */
#include <gmock/gmock.h>

#include "client/rules/world/ContinentData.h"
#include "client/rules/world/SectorData.h"
#include "client/rules/world/Spawners.h"
#include "engine/core/Class.h"

namespace WorldShared {
namespace {

TEST(SectorData, IsSentWithShortKeys) {
  const auto sector = engine::ReadRecordText<SectorData>(R"({
    "pos": {"x": 1, "y": 2}, "ts": 5,
    "entities": {"e9": {"eid": "e9", "t": 1, "c": "scout", "pos": {"prev": {"q": 1, "r": 2}, "next": {"q": 1, "r": 3}},
                        "ct": {"speed": 2}, "mc": null, "ld": {"Kovant": [{"t": "inv", "n": "wood", "q": 4}]},
                        "gd": {"groupId": "g", "state": 3, "participants": [{"eid": "e1", "state": 4}]}},
                 "e2": {"eid": "e2"}},
    "objects": {"o": {"oid": "o", "t": 1, "pos": {"q": 4, "r": 4}, "ap": 70}}})");
  // The first row is e9, as in the text, although e2 would sort before it. The checks below depend
  // on that order.
  const EntityData& army = *sector.entities.begin()->row;
  EXPECT_EQ(army.type, EntityType::Army);
  EXPECT_EQ(army.configId, "scout");
  EXPECT_EQ(army.pos.next, (HexPos{1, 3}));
  EXPECT_EQ(army.commanderTalents.At("speed"), 2);
  EXPECT_EQ(army.lootData->At("Kovant").front().quantity, 4);
  EXPECT_EQ(army.groupData->participants.front().state, ParticipantState::Exhausted);
  // An explicit null and a missing key both leave an optional part empty.
  EXPECT_FALSE(army.moveCost || army.harvestData);
  EXPECT_EQ(sector.objects.At("o")->armyPower, 70);

  const auto again = engine::ReadRecord<SectorData>(engine::WriteRecord(sector));
  // Compared as text, because the tables hold pointers, which differ between the two sectors.
  EXPECT_EQ(engine::WriteRecord(again).ToText(), engine::WriteRecord(sector).ToText());
  // An enum is written as its number.
  EXPECT_EQ(engine::WriteRecord(army)["gd"]["state"].Integer(), 3);
}

TEST(ActiveRallyData, TellsWhatIsDefended) {
  const auto base = std::make_shared<EntityData>();
  const auto enemy = std::make_shared<EntityData>();
  enemy->type = EntityType::Army;
  ActiveRallyData rally(base, enemy, nullptr);
  EXPECT_TRUE(rally.IsBaseDefenseRally());
  EXPECT_EQ(rally.GetRallyExpTime(), 0);
  // Without group data the expiry time was 0; now it comes from the group.
  enemy->groupData.emplace(GroupState::Waiting, 77, 5);
  EXPECT_EQ(rally.GetRallyExpTime(), 77);

  // With the enemy as leader, the rally is an attack, and its target is the position stored in the
  // leader's group.
  rally.leaderEntity = enemy;
  enemy->groupData->targetPos = {3, 4};
  EXPECT_FALSE(rally.IsDefenseRally());
  EXPECT_EQ(rally.GetTargetHexPos(), (HexPos{3, 4}));
  // A rally without entities must give an answer too.
  EXPECT_FALSE(ActiveRallyData().IsDefenseRally());
}

TEST(SpawnerLookup, HoldsOneSpawnerOnEachHex) {
  const auto spawner = [](const char* sid, HexPos pos) {
    return std::make_shared<SpawnerData>("c", sid, "woods", pos);
  };
  SpawnerLookup lookup({spawner("a", {1, 1}), spawner("b", {1, 2})});
  // This hex is taken. In the next line the hex is free but the id is taken, and in the one after
  // that the hex holds "a", not "b".
  EXPECT_THROW(lookup.Add(spawner("c", {1, 1})), std::runtime_error);
  EXPECT_THROW(lookup.Add(spawner("a", {5, 5})), std::runtime_error);
  EXPECT_THROW(lookup.Remove(*spawner("b", {1, 1})), std::runtime_error);
  // The three refused calls must have changed nothing: "woods" still has two spawners and {5, 5}
  // is empty.
  EXPECT_EQ(lookup.GetBySpawnTargetId("woods").size(), 2u);
  EXPECT_EQ(lookup.GetAt({5, 5}), nullptr);
  // Removes by a fresh copy, which matches in hex and id but is a different object.
  lookup.Remove(*spawner("a", {1, 1}));
  EXPECT_EQ(lookup.Get("a"), nullptr);
  // One spawner is left, so the order of the two lists cannot matter.
  EXPECT_EQ(lookup.GetAll(), lookup.GetBySpawnTargetId("woods"));
}

}  // namespace
}  // namespace WorldShared
