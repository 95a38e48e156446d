/*
 * Drives the entity manager through whole frames and checks the views, deaths and log entries that
 * result. Tests fill the next frame with Add, or write to its snapshot directly, and send it with
 * Apply. Apply then empties the frame, so an entity that should keep its record must be added
 * again each time.
 */
#include "client/combat/scene/entity/SimEntityManager.h"

#include <gmock/gmock.h>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/session/BattleForTest.h"
#include "client/ui/kit/KitTest.h"
#include "engine/core/LogForTest.h"

namespace {

using engine::Vector3;
using testing::ElementsAre;
using testing::HasSubstr;
using WylGameplay::EventManager;

struct SimEntityManagerTest : KitTest {
  SimEntityManagerTest() { cog().Register(EventManager::COMBAT_UNIT_DEATH, {this, &SimEntityManagerTest::OnDeath}); }
  ~SimEntityManagerTest() override {
    // The handler refers to this fixture, so it must go first. The event manager still exists
    // here, because members are destroyed after the destructor's body.
    cog().Unregister(EventManager::COMBAT_UNIT_DEATH, {this, &SimEntityManagerTest::OnDeath});
  }
  EventManager& cog() { return *battle.cogs.CogMgr_GetCog<EventManager>(); }
  void OnDeath(const WylCombatSim::EntityId& id) { dead.push_back(id); }

  // Adds an entity to the next frame.
  WylCombatSim::EntityInfo& Add(std::uint64_t id, std::string_view config, const Vector3& position) {
    auto& snapshot = battle.frame.simBlob.entitiesSnapshot;
    auto& info = snapshot.m_entityInfos[snapshot.m_numEntityInfos++];
    // The slot may still hold an earlier frame's record, and flags or a parent left in it would
    // change the test.
    info = {};
    info.id = id;
    info.entityIDHash = WylCommon::HashUtils::sGenHash(config);
    info.position = {position.x, position.y, position.z};
    info.rotation.w = info.scale = info.wpnSpeedMult = 1;
    info.health = 10;
    return info;
  }
  void Apply(int number) {
    battle.Apply(number);
    battle.frame.simBlob.Resetenizer();
  }
  Entity* View(std::uint64_t id) { return battle.entities().GetEntity(*battle.knob, id); }

  BattleForTest battle;
  std::vector<std::uint64_t> dead;
};

TEST_F(SimEntityManagerTest, ViewFollowsItsRecordsUntilTheEntityIsDestroyed) {
  Add(7, "spear", {10, 0, 0});
  Apply(1);
  ASSERT_TRUE(View(7));
  EXPECT_EQ(View(7)->Owner().Position(), Vector3(10, 0, 0));
  Add(7, "spear", {20, 0, 0});
  Apply(2);
  EXPECT_FLOAT_EQ(View(7)->Owner().Position().x, 11);  // a tenth of the way with each frame

  // The dead flag is set in two frames, yet one death is reported. A dead entity no longer glides:
  // at a tenth per frame, x would end at 12.71 instead of 20.
  for (int frame = 3; frame < 5; ++frame) {
    Add(7, "spear", {20, 0, 0}).flags = 1 << SimBridge::kEF_Dead;
    Apply(frame);
  }
  EXPECT_THAT(dead, ElementsAre(7));
  EXPECT_FLOAT_EQ(View(7)->Owner().Position().x, 20);
  battle.frame.simBlob.entitiesSnapshot.m_entitiesDestroyed[0] = 7;
  battle.frame.simBlob.entitiesSnapshot.m_numEntitiesDestroyed = 1;
  Apply(5);
  EXPECT_FALSE(View(7));
}

TEST_F(SimEntityManagerTest, SnapshotAfterAPauseDoesNotMakeUnitsJump) {
  Add(7, "spear", {0, 0, 0});
  Apply(1);
  game.RunFrames(60);
  // The first pass sends a deserialized snapshot, which must leave the view at 0 although the
  // record says 20. The second sends an ordinary one, which must move it.
  for (const bool isFirst : {true, false}) {
    Add(7, "spear", {20, 0, 0});
    battle.frame.simBlob.entitiesSnapshot.m_deserialized = isFirst;
    Apply(2);
    EXPECT_EQ(View(7)->Owner().Position().x > 0, !isFirst);
    game.RunFrames(15);
  }
}

TEST_F(SimEntityManagerTest, UnknownEntityDoesNotAffectOthers) {
  engine::LogForTest log;
  // The unknown entity comes first in each frame, so the spear behind it shows that the rest is
  // still processed.
  for (int frame = 1; frame < 4; ++frame) {
    Add(1, "nobody", {0, 0, 0});
    Add(2, "spear", {0, 0, 0});
    Apply(frame);
  }
  EXPECT_TRUE(View(2));
  EXPECT_FALSE(View(1));
  EXPECT_THAT(log.Take(), Contains(HasSubstr("entity config not found")).Times(1));
}

TEST_F(SimEntityManagerTest, FailingViewDoesNotAffectOthersOfItsKind) {
  const engine::LogForTest log;
  for (int frame = 1; frame < 4; ++frame) {
    for (const std::uint64_t id : {1, 2}) {
      auto& turn = Add(id, "spear", {0, 0, 0}).rotation;
      // Frame 3 turns both units half a turn around y, so that the manager has a change to apply
      // to the visual root, which unit 1 lost after frame 2.
      turn.y = frame == 3 ? 1 : 0;
      turn.w = 1 - turn.y;
    }
    Apply(frame);
    if (frame == 2) engine::DestroyNow(View(1)->GetVisualRoot());
  }
  EXPECT_FALSE(View(1));
  EXPECT_TRUE(View(2));
}

TEST_F(SimEntityManagerTest, MountedEntityDiesWithItsParent) {
  for (int frame = 1; frame < 3; ++frame) {
    Add(9, "wasp", {0, 0, 0}).parentId = 8;  // a child's record may come before its parent's
    // The wasp's own record is never flagged dead. Its death must follow from the parent's, and be
    // reported after it.
    Add(8, "giant", {0, 0, 0}).flags = frame == 2 ? 1 << SimBridge::kEF_Dead : 0;
    Apply(frame);
  }
  EXPECT_THAT(dead, ElementsAre(8, 9));
}

TEST_F(SimEntityManagerTest, DestroyedBuildingsSinkButUnitsVanishAtOnce) {
  Add(1, "tower", {0, 0, 0});
  Add(2, "spear", {0, 0, 0});
  Apply(1);
  const engine::Ref<Entity> tower = View(1);
  const engine::Ref<Entity> spear = View(2);
  battle.frame.simBlob.entitiesSnapshot.m_entitiesDestroyed[0] = 1;
  battle.frame.simBlob.entitiesSnapshot.m_entitiesDestroyed[1] = 2;
  battle.frame.simBlob.entitiesSnapshot.m_numEntitiesDestroyed = 2;
  Apply(2);
  game.RunFrames(1);
  EXPECT_FALSE(View(1));
  EXPECT_TRUE(tower);
  EXPECT_FALSE(spear);
}

TEST_F(SimEntityManagerTest, ViewsWithoutRecordsStayForAWhile) {
  Add(3, "spear", {0, 0, 0});
  Apply(100);
  // Age is the difference of frame numbers, not the number of calls: 219 - 100 = 119 keeps the
  // view, 220 - 100 = 120 removes it.
  Apply(219);
  EXPECT_TRUE(View(3));
  Apply(220);
  EXPECT_FALSE(View(3));
}

}  // namespace
