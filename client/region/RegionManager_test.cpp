/*
 * Drives a RegionManager with simulated touches and checks how the town reacts: placing and moving
 * buildings, panning the camera, tapping, finding scenery and stacking game modes. SetUp creates
 * the camera, the input and the region; the tests then feed events straight into
 * InputEventDispatcher. Results are read from BuildingStore, the base, the camera or dispatched
 * actions. Touch points come from cells through At, so they hold for the camera as it stands at
 * the time of the call.
 */
#include "client/region/RegionManager.h"

#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/HomeBaseTest.h"
#include "client/region/input/RegionGameModeDefault.h"
#include "client/region/scene/CraftEntityInfo.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/input/InputManager.h"
#include "client/world/render/scenery/SceneryParts.h"
#include "engine/core/Screen.h"
#include "engine/physics/Collider.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

// The town seen from above, with simulated touches.
struct RegionManagerTest : HomeBaseTest {
  void SetUp() override {
    // Pixel coordinates in the tests rest on this size: {500, 400} is the centre and {980, 400}
    // lies 20 pixels from the right edge.
    engine::screen::SetSize(1000, 800);
    MenuStore::Instance();  // must exist to receive changes of the HUD
    Login();
    SceneObject* eye = SceneObject::Create("Camera");
    eye->tag = "MainCamera";
    eye->Add<engine::Camera>();
    eye->Add<MainGameCamera>();
    fingers = &SceneObject::Create("Input")->Add<InputManager>()->EventDispatcher();
    SceneObject* base = SceneObject::Create("BaseRegion");
    // Stays inactive until MapController and RegionMap are set, so that RegionManager does not
    // become active without them.
    base->SetActive(false);
    region = base->Add<RegionManager>();
    region->MapController = base->Add<HomeMapController>();
    region->RegionMap = base->Add<RegionMapLoader>();
    base->SetActive(true);
    ReactiveViewLayer::Dispatcher::Dispatch(RegionInitialized{"b1"});
    region->RefreshMapPre("");
    region->RefreshMapPost("");
    world.RunFrames(3);
  }
  void TearDown() override { engine::DestroyNow(&region->Owner()); }

  // Gives the screen point of a cell. This declaration hides HomeBaseTest::At, which looks up a
  // building by entity ID, so calls to that one must be qualified.
  Vector2 At(RegionPos cell) const {
    const auto* camera = region->CameraDirector()->Camera();
    return Vector2(camera->WorldToScreen(RegionViewUtils::MapPositionForRegionPos(cell)));
  }
  void Drag(Vector2 from, Vector2 to) {
    fingers->Press(from);
    fingers->DragStart(from, to);
    fingers->Drag(from, to);
    fingers->Release(to);
    fingers->DragEnd(to, to);
  }
  // The collider gives touches something to hit, and EntityKey tells which building it stands for.
  // The entity must already be in the base, because its position is read here.
  SceneObject* Build(const char* entityId) {  // returns the building's model
    SceneObject* model = SceneObject::Create("Model");
    model->SetPosition(RegionViewUtils::MapPositionForBuilding(*HomeBaseTest::At(entityId)));
    model->Add<engine::BoxCollider>()->SetSize({4, 4, 4});
    model->Add<CraftEntityInfo>()->EntityKey = entityId;
    return model;
  }
  static const BuildingStoreState& Ghost() { return *BuildingStore::Instance().GetState(); }

  RegionManager* region = nullptr;
  InputEventDispatcher* fingers = nullptr;
};

TEST_F(RegionManagerTest, NewBuildingSnapsToFreeSpotAndIsBuiltThere) {
  const BuildingConfig& mill = *RulesFacade::Instance().GetBuildingConfig("mill_00", /*allowInvalid=*/false);
  region->BeginBuildingPlacement(mill, {500, 400}, /*buyMissing=*/false);
  EXPECT_TRUE(region->IsBuildingPlacementModeActive());
  EXPECT_EQ(Ghost().ghostedBuildingConfigId, "mill_01") << "the ghost must look like the finished building";
  EXPECT_EQ(MenuStore::Instance().GetState()->HUDVisibilityFlags, HUDVisibilityFlags::None);

  Drag({500, 400}, At({12, 12}));  // over the hall
  // A copy, because it is compared with the finished building after ConfirmBuildingMove has
  // cleared the ghost.
  const RegionPos pos = Ghost().ghostedBuildingPos;
  EXPECT_FALSE(RegionViewUtils::IsBuildingEncroaching(mill, pos)) << pos.ToString();
  EXPECT_NE(pos, RegionPos(11, 11));

  region->ConfirmBuildingMove();
  EXPECT_FALSE(region->IsBuildingPlacementModeActive());
  EXPECT_EQ(Ghost().ghostedBuildingConfigId, "");
  const auto built = HomeBaseTest::At("2");
  ASSERT_TRUE(built);
  EXPECT_EQ(built->buildingConfigId, "mill_00");
  EXPECT_EQ(built->pos, pos);
  EXPECT_TRUE(built->IsUpgrading());
}

TEST_F(RegionManagerTest, LongPressMovesBuilding) {
  Build("hall");
  Build("grove");  // cannot be moved
  const Vector2 hall = At({11, 11});
  const Vector2 grove = At({3, 3});
  // The grove has a collider here, so an empty ghost means that the move was refused, not that the
  // finger missed.
  fingers->Press(grove);
  fingers->LongPress(grove);
  EXPECT_EQ(Ghost().ghostedBuildingId, "");
  fingers->Release(grove);

  NUEData& tutorial = *NUEDataManager::Current();
  tutorial.enabled = true;
  fingers->Press(hall);
  fingers->LongPress(hall);
  EXPECT_EQ(Ghost().ghostedBuildingId, "") << "the tutorial would wait for a tap that the move keeps from the town";
  fingers->Release(hall);
  tutorial.enabled = false;

  // Picks the hall up at cell {11, 11} and drags it to {15, 11}. The ghost moves by the same 4
  // cells, from {10, 10} to {14, 10}, and so keeps its offset to the finger. A failed ASSERT_EQ
  // leaves this lambda but not the test.
  const auto lift = [&] {
    fingers->Press(hall);
    fingers->LongPress(hall);
    ASSERT_EQ(Ghost().ghostedBuildingId, "hall");
    EXPECT_EQ(Ghost().ghostedBuildingPos, RegionPos(10, 10)) << "lifting a building must not move it";
    const Vector2 there = At({15, 11});
    fingers->DragStart(hall, there);
    fingers->Drag(hall, there);
    fingers->Release(there);
    fingers->DragEnd(there, there);
    EXPECT_EQ(Ghost().ghostedBuildingPos, RegionPos(14, 10));
  };
  lift();
  region->CancelBuildingMode();
  EXPECT_EQ(HomeBaseTest::At("hall")->pos, RegionPos(10, 10));
  EXPECT_EQ(Ghost().ghostedBuildingId, "");
  lift();
  // Fetched before SetLevel, so this is the config with which the hall was lifted. {11, 10} is one
  // cell from the stored position {10, 10}, so the hall must not count as an obstacle to itself.
  const BuildingConfig& moved = *HomeBaseTest::At("hall")->Config();
  HomeBaseTest::At("hall")->SetLevel(2, "hall_02");
  EXPECT_FALSE(RegionViewUtils::IsBuildingEncroaching(moved, {11, 10}))
      << "a building must not be in its own way after an upgrade that ended during the move";
  region->ConfirmBuildingMove();
  EXPECT_EQ(HomeBaseTest::At("hall")->pos, RegionPos(14, 10));
}

TEST_F(RegionManagerTest, CameraFollowsGhostToScreenEdge) {
  region->BeginBuildingMove(HomeBaseTest::At("hall"), At({11, 11}));
  const GroundCameraDirector& camera = *region->CameraDirector();
  // Holds the finger still for 10 frames, so the movement comes from the passing frames and not
  // from the finger. The dot product keeps the direction: positive to the right, negative to the
  // left. Each call measures from its own start, so earlier pans do not add up.
  const auto pan = [&](Vector2 to) {  // returns how far the camera has moved to the right
    const Vector3 before = camera.CurrentLookAtPoint();
    fingers->DragStart(to, to);
    for (int i = 0; i < 10; ++i) {
      fingers->Drag(to, to);
      world.RunFrames(1);
    }
    fingers->DragEnd(to, to);
    return glm::dot(camera.CurrentLookAtPoint() - before, camera.Camera()->Owner().Right());
  };
  EXPECT_EQ(pan({600, 500}), 0);
  EXPECT_GT(pan({980, 400}), 1);
  EXPECT_LT(pan({20, 400}), -1);
}

TEST_F(RegionManagerTest, TapOpensBuildingOnce) {
  Build("hall")->Get<CraftEntityInfo>()->EntityKey = "ruin";  // a ruin opens no window
  struct Listener {
    std::vector<std::string> tapped;
    void OnClicked(const BuildingClicked& action) { tapped.push_back(action.entityId); }
  } listener;
  // The dispatcher gets the address of a local object, so the handler must be unregistered before
  // the test ends.
  ReactiveViewLayer::Dispatcher::RegisterHandler(&listener, &Listener::OnClicked);
  const Vector2 hall = At({11, 11});
  const auto tap = [&] {
    fingers->Press(hall);
    fingers->Release(hall);
    fingers->Tap(hall);
    // Empties the list while reading it, so each call counts its own tap alone.
    return std::exchange(listener.tapped, {}).size();
  };
  EXPECT_EQ(tap(), 1u);
  region->RegionMap->ActivateTapCooldown();
  EXPECT_EQ(tap(), 0u) << "a tap taken by a widget must not reach the building";
  world.RunFrames(5);
  EXPECT_EQ(tap(), 1u);
  RegionGameModeDefault::Instance()->EnableObjectInteraction = false;
  EXPECT_EQ(tap(), 0u);
  ReactiveViewLayer::Dispatcher::UnregisterHandler(&listener, &Listener::OnClicked);
}

TEST_F(RegionManagerTest, FindsSceneryAroundTown) {
  EXPECT_FALSE(region->EnvHelper());
  auto* around = SceneObject::Create("Around")->Add<NewEnvArtHelper>();
  // The lookup above found nothing, and that result must not stick once scenery exists.
  EXPECT_EQ(region->EnvHelper(), around);
  // The null entry checks that hiding and showing cope with an empty container.
  around->GeoContainers = {SceneObject::Create("Hills"), nullptr};
  around->HideAllGeoContainers();
  EXPECT_FALSE(around->GeoContainers[0]->IsActive());
  around->ShowAllGeoContainers();
  EXPECT_TRUE(around->GeoContainers[0]->IsActive());
}

TEST_F(RegionManagerTest, OnlyTopModeReceivesInput) {
  struct Counter : RegionGameMode {
    using RegionGameMode::RegionGameMode;
    void InputEventDispatcher_OnTap(Vector2) override { ++taps; }
    int taps = 0;
  };
  const auto lower = std::make_shared<Counter>(*region);
  const auto upper = std::make_shared<Counter>(*region);
  EXPECT_TRUE(region->PushGameMode(lower, true));
  // With true, the push is refused while lower is on top; with false, further down, upper is
  // stacked above it.
  EXPECT_FALSE(region->PushGameMode(upper, true));
  fingers->Tap({1, 1});
  EXPECT_TRUE(region->PushGameMode(upper, false));
  fingers->Tap({1, 1});
  region->PopGameMode(false);
  fingers->Tap({1, 1});
  region->PopGameMode(false);
  // One pop more than there are pushed modes. The default mode must survive it, and the last tap
  // must reach neither counter.
  region->PopGameMode(false);
  fingers->Tap({1, 1});
  EXPECT_EQ(lower->taps, 2);
  EXPECT_EQ(upper->taps, 1);
  EXPECT_TRUE(RegionGameModeDefault::Instance());
}

}  // namespace
