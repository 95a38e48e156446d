/*
 * Checks the map's selection from outside: the tests put entities and objects into the continent's
 * caches, dispatch touches, and read the store's state. The fixture opens the map before a test
 * and closes it afterwards, since the store is a shared instance that outlives the test. It also
 * records what the camera is told, namely whom to follow and whether dragging is off. State is
 * read right after a dispatch, so the handlers must run within it.
 */
#include "client/world/map/SelectionStore.h"

#include <gmock/gmock.h>

#include "client/session/FeatureBlockerManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;
using WorldShared::EntityType;
using WorldShared::ObjectType;

// The player looks at the map of a small continent.
struct SelectionStoreTest : PlayerTest {
  // The members declared below are already built here, in the order of their declaration, so
  // mapRules is in place before the fixture asks for the store. The context goes out before
  // WorldInitialized, and the destructor takes both back in reverse.
  SelectionStoreTest() {
    Login();
    tracker.Push(ReactiveViewLayer::ViewStateTracker::GameMode::World);
    Dispatcher::RegisterHandler(this, &SelectionStoreTest::OnFollow);
    Dispatcher::RegisterHandler(this, &SelectionStoreTest::OnDisableDrag);
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Dispatcher::Dispatch(WorldInitialized());
  }
  ~SelectionStoreTest() override {
    Dispatcher::Dispatch(WorldShutdown());
    Dispatcher::Dispatch(ContinentContextChanged());
    // The dispatcher would otherwise call into a destroyed fixture.
    Dispatcher::UnregisterHandler(this, &SelectionStoreTest::OnFollow);
    Dispatcher::UnregisterHandler(this, &SelectionStoreTest::OnDisableDrag);
  }
  void OnFollow(const FollowEntity& action) { followed = action.eid; }
  void OnDisableDrag(const DisableDragCamera& action) { isDragOff = action.disabled; }

  // Equal `from` and `to` make an entity that rests, different ones a march. The entity belongs to
  // the player, and a newer state of the same id gets a higher `ts`.
  std::shared_ptr<WorldShared::EntityData> Put(EntityType type, std::string eid, HexPos from, HexPos to,
                                               std::int64_t ts = 1) {
    auto entity = EntityForTest(type, std::move(eid), to, uid, ts);
    entity->pos.prev = from;
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  void PutObject(ObjectType type, std::string oid, HexPos pos, int radius) {
    auto object = ObjectForTest(type, std::move(oid), pos, radius);
    context->caches().AddOrUpdate(object);
  }
  static WorldRaycastHit Hit(WorldObjectType type, std::string id, HexPos hex, const engine::Vector3& position = {}) {
    return {type, std::move(id), hex, position};
  }
  HexPos TapHex(HexPos hex) {
    Dispatcher::Dispatch(WorldTouchTapped{Hit(WorldObjectType::Hex, {}, hex)});
    return State().SelectedHexPos;
  }
  void Tap(WorldObjectType type, const std::string& id, HexPos hex) {
    Dispatcher::Dispatch(WorldTouchTapped{Hit(type, id, hex)});
  }
  const SelectionState& State() const { return *store.GetState(); }

  const DataForTest mapRules{{"BuildingConfigs.json", R"({"wood_02": {"id": "wood_02", "BuildingClass": "harvester"},
                                                       "commons_03": {"id": "commons_03", "BuildingType": "Commons",
                                                                      "BuildingClass": "commons"}})"},

                             {"world_harvesting.json", R"({"minSHToHarvest": 4})"},
                             {"audio.json", "{}"},
                             {"global_values.json", "{}"}};
  ReactiveViewLayer::ViewStateTracker& tracker =
      *engine::SceneObject::Create("Views")->Add<ReactiveViewLayer::ViewStateTracker>();
  std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  SelectionStore& store = SelectionStore::Instance();
  std::string followed;
  bool isDragOff = false;
};

TEST_F(SelectionStoreTest, TapSelectsHexOrLargerObjectOnIt) {
  Put(EntityType::Base, "base", {8, 8}, {8, 8});
  Put(EntityType::Army, "army", {3, 3}, {3, 3});
  PutObject(ObjectType::Attackable, "fort", {12, 12}, 1);

  EXPECT_EQ(TapHex({7, 8}), HexPos(8, 8)) << "a tap on the edge of the base must select its center";
  EXPECT_EQ(TapHex({8, 8}), HexPos::Invalid) << "a second tap on the same hex must clear the selection";
  EXPECT_EQ(TapHex({11, 12}), HexPos(12, 12));
  // The fort is still selected from the tap before, so this tap only clears; the next one finds
  // nothing selected and takes the hex.
  EXPECT_EQ(TapHex({4, 3}), HexPos::Invalid) << "the first tap on open ground must clear the selection";
  EXPECT_EQ(TapHex({4, 3}), HexPos(4, 3)) << "a hex beside an army must be selected itself";

  Tap(WorldObjectType::Entity, "army", {3, 3});
  EXPECT_EQ(State().SelectedHexPos, HexPos(3, 3));
  EXPECT_TRUE(State().IsEntityVisuallySelected(*context->continent().TryGetEntity("army")));
  // For an id that the continent does not know, the hit's own hex 1, 1 must not be selected
  // instead.
  Tap(WorldObjectType::Entity, "unknown", {1, 1});
  EXPECT_EQ(State().SelectedHexPos, HexPos(3, 3));

  tracker.Push(ReactiveViewLayer::ViewStateTracker::GameMode::AvE);
  EXPECT_EQ(TapHex({8, 8}), HexPos(3, 3)) << "a tap on another map must not change the selection";
}

TEST_F(SelectionStoreTest, SelectionKeptByTutorialEndsWithSession) {
  FeatureBlockerManager& features = FeatureBlockerManager::Instance();
  Put(EntityType::Base, "base", {8, 8}, {8, 8});
  TapHex({8, 8});
  // The block is set before the map closes, so closing has to drop the selection although clearing
  // is switched off. Otherwise the tap on 8, 8 would count as the second one on that hex.
  features.ToggleElement("WM_CLEAR_SELECTION", /*value=*/false);
  Dispatcher::Dispatch(WorldShutdown());
  Dispatcher::Dispatch(ContinentContextChanged{context});
  Dispatcher::Dispatch(WorldInitialized());
  EXPECT_EQ(TapHex({8, 8}), HexPos(8, 8)) << "the tap must select again, as the tutorial waits for it";
  // The manager is shared, so the block would reach later tests.
  features.ClearAllFlags();
}

TEST_F(SelectionStoreTest, SelectingHarvestableNeedsLevel) {
  PutObject(ObjectType::Harvestable, "wood", {5, 5}, 0);
  Tap(WorldObjectType::Object, "wood", {5, 5});
  EXPECT_FALSE(State().IsHexSelected());
  PutObject(ObjectType::Attackable, "camp", {6, 9}, 0);
  Tap(WorldObjectType::Object, "camp", {6, 9});
  EXPECT_EQ(State().SelectedHexPos, HexPos(6, 9));
}

TEST_F(SelectionStoreTest, AMarchingArmyIsFollowedUntilItArrives) {
  Put(EntityType::Army, "army", {2, 2}, {6, 6}, 1);
  Tap(WorldObjectType::Entity, "army", {3, 3});
  EXPECT_EQ(State().SelectedEntityID, "army");
  EXPECT_EQ(followed, "army");
  Put(EntityType::Army, "army", {2, 2}, {7, 7}, 2);
  EXPECT_TRUE(State().IsEntitySelected());
  // Previous and current position are now equal, so the army rests and its selection by id ends.
  // No tap tells the store: it has to notice the change in the caches and release the camera with
  // an empty id.
  Put(EntityType::Army, "army", {7, 7}, {7, 7}, 3);
  EXPECT_FALSE(State().IsEntitySelected());
  EXPECT_EQ(followed, "");
}

TEST_F(SelectionStoreTest, LongPressDragsOwnArmyInsteadOfCamera) {
  Put(EntityType::Army, "army", {3, 3}, {3, 3});
  Put(EntityType::Base, "base", {8, 8}, {8, 8});
  const auto press = [](const std::string& id) {
    Dispatcher::Dispatch(WorldTouchLongPress{Hit(WorldObjectType::Entity, id, {})});
  };
  // The base is the player's own too, but it cannot be dragged.
  press("base");
  EXPECT_FALSE(isDragOff);
  press("army");
  EXPECT_TRUE(isDragOff);
  EXPECT_EQ(State().PressedEntityID, "army");
  Dispatcher::Dispatch(WorldTouchReleased());
  EXPECT_FALSE(isDragOff);
  EXPECT_FALSE(State().IsEntitySelected());
}

TEST_F(SelectionStoreTest, ALongPressPicksTheNearestLineOfAMarch) {
  Put(EntityType::Army, "near", {2, 4}, {10, 4});
  Put(EntityType::Army, "far", {2, 6}, {10, 6});
  const engine::Vector3 line = HexGrid::HexToWorld({5, 4});
  const auto press = [&](float aside) {
    Dispatcher::Dispatch(ClearSelectionAction());
    // Each press starts without a selection. The height of 3 must not count: with it, the press at
    // -9.9 would be about 10.3 away from the line and miss, as the one at -10 does.
    Dispatcher::Dispatch(WorldTouchLongPress{Hit(WorldObjectType::Hex, {}, {}, line + engine::Vector3(0, 3, aside))});
    return State().SelectedLineEntityID;
  };
  EXPECT_EQ(press(-9.9f), "near");
  EXPECT_EQ(State().SelectedHexPos, HexPos(5, 4));
  EXPECT_EQ(press(-10), "");
  // At 25 the near line is out of reach, so the far one takes the press.
  EXPECT_EQ(press(25), "far");
}

}  // namespace
