/*
 * Drives the world camera store through a real engine world, one hand-stepped frame at a time, and
 * checks how it reacts to distance, touches and dispatched actions. The fixture opens a map,
 * places the camera, runs frames and reads the result from the store or its director. The store
 * and the dispatcher outlive a single test, so whatever a test registers has to be unregistered,
 * and teardown puts the mode back to Local. A frame lasts 0.02 seconds, so Frames(50) stands for
 * one second.
 */
#include "client/world/camera/WorldCameraStore.h"

#include <gtest/gtest.h>

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"
#include "client/world/input/InputManager.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using enum WorldCameraMode;

constexpr HexPos kStart{8, 8};

// The camera over a small continent, with the settings that the game ships, at 50 frames a second.
struct WorldCameraStoreTest : testing::Test {
  // The members are initialized before this body runs, so the store exists by the time the
  // continent is dispatched. A screen of 1000 by 500 puts its middle at {500, 250}, which the
  // touch tests rely on.
  WorldCameraStoreTest() {
    engine::screen::SetSize(1000, 500);
    SceneObject::Create("Input")->Add<InputManager>();
    Dispatcher::Dispatch(ContinentContextChanged{continent});
  }
  // Open registers the handlers again, hence the second call to unregister. The empty context
  // comes last and replaces the test continent.
  ~WorldCameraStoreTest() override {
    store.UnregisterHandlers();
    Open(Local);  // the mode that other tests expect
    store.UnregisterHandlers();
    Dispatcher::Dispatch(ContinentContextChanged());
  }

  // The paths are in the order of the modes: the first two share their settings and Overview has
  // its own. Unregister the handlers before opening a second map, because this registers them
  // again.
  void Open(WorldCameraMode maxMode) {
    const std::string settings = "Config/ScriptableObjects/WorldMapCameraConfig";
    director =
        store.Init(*SceneObject::Create("Map"), {0, 0, 0}, HexGrid::HexToWorld({15, 15}), HexGrid::HexToWorld(kStart),
                   maxMode, {settings, settings, "Config/ScriptableObjects/WorldMapOverviewCameraConfig"});
    store.RegisterHandlers();
    Frames(2);
  }
  // The engine's frame comes first, so that the update of the time manager sees the camera where
  // this frame has put it.
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      world.RunFrame();
      NoxTimeManager::Instance().OnUpdate();
    }
  }
  // Sets both distances, since a target left at its old value would pull the camera back. The
  // store notices the new distance during the frames that follow.
  void LookFrom(float distance) {
    director->SetCurrentDistanceImmediate(distance);
    director->SetTargetDistanceImmediate(distance);
    Frames(2);
  }
  Vector2 ToScreen(const Vector3& position) const { return Vector2(store.Camera()->WorldToScreen(position)); }
  SceneObject* AddThing(HexPos hex) {
    SceneObject* thing = SceneObject::Create("Thing");
    thing->SetLayer(engine::layers::Find("World"));
    thing->SetPosition(HexGrid::HexToWorld(hex));
    thing->Add<engine::BoxCollider>()->SetSize({8, 8, 8});
    return thing;
  }

  // Declared first and therefore destroyed last, after the destructor's body, which still creates
  // objects and runs frames.
  engine::World world;
  WorldCameraStore& store = WorldCameraStore::Instance();
  std::shared_ptr<ClientContinentContext> continent = ClientContinentForTest();
  GroundCameraDirector* director = nullptr;
  const engine::time::FixedStep step{0.02f};
};

// Records the touch actions that the map's stores receive.
struct TouchLog {
  // The dispatcher is handed `this`, so the destructor has to undo all four registrations before
  // the log goes away.
  TouchLog() {
    Dispatcher::RegisterHandler(this, &TouchLog::OnTapped);
    Dispatcher::RegisterHandler(this, &TouchLog::OnDragStart);
    Dispatcher::RegisterHandler(this, &TouchLog::OnDragEnd);
    Dispatcher::RegisterHandler(this, &TouchLog::OnCameraDragStart);
  }
  ~TouchLog() {
    Dispatcher::UnregisterHandler(this, &TouchLog::OnTapped);
    Dispatcher::UnregisterHandler(this, &TouchLog::OnDragStart);
    Dispatcher::UnregisterHandler(this, &TouchLog::OnDragEnd);
    Dispatcher::UnregisterHandler(this, &TouchLog::OnCameraDragStart);
  }
  void OnTapped(const WorldTouchTapped& action) { taps.push_back(action.hitInfo); }
  // Keeps the function and not its result, so that a test can ask later where the finger is by
  // then.
  void OnDragStart(const DragStart& action) { getDragPos = action.getDragPos; }
  void OnDragEnd(const DragEnd&) { ++dragEnds; }
  void OnCameraDragStart(const CameraDragStart&) { ++cameraDrags; }

  std::vector<WorldRaycastHit> taps;
  engine::Function<Vector2> getDragPos;
  int dragEnds = 0, cameraDrags = 0;
};

TEST_F(WorldCameraStoreTest, TapFindsAnObjectOrElseTheHex) {
  Open(Local);
  TouchLog log;
  const HexPos hex{7, 8};
  SceneObject* army = AddThing(hex);
  const Vector2 at = ToScreen(HexGrid::HexToWorld(hex) + Vector3(2, 0, -4));
  InputEventDispatcher& fingers = InputManager::Instance()->EventDispatcher();

  // The collider has no WorldObjectComponent yet, so this tap yields the hex. The same tap after
  // the component is added yields the entity, with the entity's own hex.
  fingers.Tap(at);
  auto* component = army->Add<WorldObjectComponent>();
  component->type = WorldObjectType::Entity;
  component->id = "army";
  fingers.Tap(at);
  // A q of -2 is outside the continent, so the count must stay at 2. The check is an assertion
  // because taps[0] and taps[1] are read next.
  fingers.Tap(ToScreen(HexGrid::HexToWorld({-2, 8})));
  ASSERT_EQ(log.taps.size(), 2u) << "a tap beyond the continent must hit nothing";
  EXPECT_EQ(log.taps[0].type, WorldObjectType::Hex);
  EXPECT_EQ(log.taps[0].hexPos, HexGrid::ScreenToHex(at));
  EXPECT_EQ(log.taps[1].type, WorldObjectType::Entity);
  EXPECT_EQ(log.taps[1].id, "army");
  EXPECT_EQ(log.taps[1].hexPos, hex);

  // Turned this way, the camera has no ground behind the middle of the screen, so there is no hex
  // to return.
  store.Camera()->Owner().SetRotation(engine::FromEuler({-30, 0, 0}));
  EXPECT_EQ(HexGrid::ScreenToHex({500, 250}), HexPos::Invalid);
}

TEST_F(WorldCameraStoreTest, DragMovesTheCameraUnlessDisabled) {
  Open(Local);
  TouchLog log;
  InputEventDispatcher& fingers = InputManager::Instance()->EventDispatcher();
  const auto drag = [&] {
    const Vector3 before = director->CurrentLookAtPoint();
    fingers.Press({500, 250});
    fingers.DragStart({500, 250}, {520, 250});
    // Nine steps of 20 pixels take the finger from 520 to 700, with a frame after each so that the
    // camera can follow.
    for (float x = 520; x < 700; x += 20) {
      fingers.Drag({x, 250}, {x + 20, 250});
      Frames(1);
    }
    fingers.Release({700, 250});
    fingers.DragEnd({700, 250}, {700, 250});
    const float distance = glm::distance(before, director->CurrentLookAtPoint());
    // Lets leftover motion die down after the distance is taken, so that one drag can't add to the
    // result of the next.
    Frames(100);
    return distance;
  };
  Dispatcher::Dispatch(DisableDragCamera{true});
  EXPECT_LT(drag(), 0.01f);
  // The finger is still tracked while the camera is locked: the position follows it to x = 700,
  // but no camera drag begins.
  EXPECT_EQ(log.getDragPos(), Vector2(700, 250));
  EXPECT_EQ(log.cameraDrags, 0);
  Dispatcher::Dispatch(DisableDragCamera{false});
  EXPECT_GT(drag(), 5);
  EXPECT_EQ(log.cameraDrags, 1);
  EXPECT_EQ(log.dragEnds, 2);
}

TEST_F(WorldCameraStoreTest, ModeFollowsTheDistanceUpToMaxMode) {
  Open(Strategy);
  LookFrom(100);
  EXPECT_EQ(store.GetState()->mode, Local);
  LookFrom(140);
  EXPECT_EQ(store.GetState()->mode, Strategy);
  // One unit less than the 140 above is enough to return to Local, so the two directions have no
  // wide gap between their thresholds.
  LookFrom(139);
  EXPECT_EQ(store.GetState()->mode, Local);
  LookFrom(255);  // far beyond the end of the zoom
  // Pushes outward again from Strategy, which is the furthest mode allowed here, so the mode must
  // not go on to Overview.
  LookFrom(255);
  EXPECT_EQ(store.GetState()->mode, Strategy);
  // This far out the zoom is slowed by kSlowZoomDeltaScaler: 50 * 0.55 = 27.5.
  EXPECT_FLOAT_EQ(director->ZoomDistancePerDelta, 50 * 0.55f);
  store.UnregisterHandlers();

  Open(Local);
  // With Local as the furthest mode, a distance that gave Strategy above no longer changes the
  // mode.
  LookFrom(200);
  EXPECT_EQ(store.GetState()->mode, Local);
}

TEST_F(WorldCameraStoreTest, NotifiesOnceWhenTreesOrCloudsChange) {
  Open(Local);
  int changes = 0;
  const engine::Action<> count = [&] { ++changes; };
  store.onChanged += count;
  // Splits the two changes: 170 is already too far for detailed trees but still below 180, and 190
  // then passes the cloud threshold. That makes one notification each, and the frames in between
  // must add none.
  director->CloudDistanceThreshold = 180;
  LookFrom(170);
  EXPECT_FALSE(store.WantsHighTreeLOD());
  EXPECT_TRUE(store.WantsClouds());
  LookFrom(190);
  EXPECT_FALSE(store.WantsClouds());
  EXPECT_EQ(changes, 2);
  // An update in which nothing changes must not allocate, as it runs each frame.
  EXPECT_EQ(engine::CountAllocations([] { NoxTimeManager::Instance().OnUpdate(); }), 0);
  // The callback refers to a local variable and the store outlives the test, so it has to be
  // removed here.
  store.onChanged -= count;
}

TEST_F(WorldCameraStoreTest, ObjectsShowThePartForTheCurrentDistance) {
  Open(Local);
  director->ObjectStratDistanceThreshold = 150;
  const auto add = [&] {
    SceneObject* thing = AddThing(kStart);
    auto* component = thing->Add<WorldObjectComponent>();
    component->LocalLOD = SceneObject::Create("Near", thing);
    component->StrategyLOD = SceneObject::Create("Far", thing);
    return thing;
  };
  const auto shows = [](const SceneObject* thing, const char* part) { return thing->Find(part)->IsActive(); };
  const SceneObject* firstObject = add();
  LookFrom(160);
  // Added while the camera is already beyond the threshold of 150, so the object must get its part
  // without a new crossing.
  const SceneObject* second = add();
  Frames(2);
  EXPECT_TRUE(shows(firstObject, "Far") && !shows(firstObject, "Near"));
  EXPECT_TRUE(shows(second, "Far") && !shows(second, "Near"));
  LookFrom(140);
  engine::InitialState initialState;  // as if the object came from a pool
  initialState.Add([&] { firstObject->Find("Far")->SetActive(false); });
  firstObject->Get<WorldObjectComponent>()->Remember(initialState);
  LookFrom(160);
  initialState.Restore();
  // Restore has just hidden "Far" and no frame has run since, so it is the remembered component
  // that must show the part again within Restore.
  EXPECT_TRUE(shows(firstObject, "Far"));
  LookFrom(140);
  EXPECT_TRUE(shows(firstObject, "Near") && shows(second, "Near"));
}

TEST_F(WorldCameraStoreTest, InputIsEnabledAfterEveryModeChange) {
  Open(Local);
  // The first pass lets the change to Strategy run its course: 20 frames are 0.4 seconds, longer
  // than the transition's 0.3. The second goes back to Local and interrupts the change with
  // another move, after which no frame runs, so the change must be completed at once.
  for (const bool isInterrupted : {false, true}) {
    const WorldCameraMode to = isInterrupted ? Local : Strategy;
    Dispatcher::Dispatch(SetCameraMode{to, HexGrid::HexToWorld({5, 5})});
    EXPECT_TRUE(store.GetState()->isTransitioningModes());
    EXPECT_FALSE(director->IsInputEnabled());
    if (isInterrupted) Dispatcher::Dispatch(CenterOnHex{{9, 9}});
    Frames(isInterrupted ? 0 : 20);
    EXPECT_EQ(store.GetState()->mode, to);
    EXPECT_FALSE(store.GetState()->isTransitioningModes());
    EXPECT_TRUE(director->IsInputEnabled());
    LookFrom(150);
  }
  director->Disable();
  // The director is disabled and no frame follows, so the change has to finish within the dispatch
  // and turn input on again.
  Dispatcher::Dispatch(SetCameraMode{Strategy, {}});
  EXPECT_FALSE(store.GetState()->isTransitioningModes());
  EXPECT_TRUE(director->IsInputEnabled());
}

// A client whose only service is the clouds that cover mode changes.
struct CloudsAlone : WylCommon::ApparatusForTest {
  CloudsAlone() {
    // The client goes live before the cog is registered, and the destructor shuts the cogs down
    // before it clears the live client, so they have it for their whole life.
    SetLive(this);
    cogs.CogMgr_RegisterCog<WylGameplay::VisualTransitionCog>(WylCommon::WANT_None);
  }
  ~CloudsAlone() override {
    cogs.AbandonCampaign();
    SetLive(nullptr);
  }
  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return cogs.CogMgr_FindCog(id); }

  WylCommon::CogManager cogs{*this};
  int begun = 0;
  void OnTransition(const StartCameraTransition&) { ++begun; }
};

TEST_F(WorldCameraStoreTest, CloudsCoverTheChangeToTheOverview) {
  CloudsAlone clouds;
  Dispatcher::RegisterHandler(&clouds, &CloudsAlone::OnTransition);
  auto* cover = WylGameplay::VisualTransitionCog::GetInstance();
  Open(Overview);
  LookFrom(150);
  // Holds the cover in its transitioning state, so the test decides when the change may go on.
  cover->SetTransitioningOverride(true);
  LookFrom(255);
  LookFrom(255);
  // Two pushes past the end of Strategy ask for clouds just once, because the first request is
  // still pending.
  EXPECT_EQ(clouds.begun, 1);
  EXPECT_EQ(store.GetState()->targetMode, Strategy) << "the change must stay pending until clouds cover the screen";
  EXPECT_FALSE(director->IsInputEnabled());
  cover->SetTransitioningOverride(false);
  Frames(30);
  EXPECT_EQ(store.GetState()->mode, Overview);
  // The new mode starts at its near end, within 1 unit of its smallest distance.
  EXPECT_NEAR(director->CurrentDistance(), director->MinDistance, 1);
  EXPECT_TRUE(director->IsInputEnabled());
  Dispatcher::UnregisterHandler(&clouds, &CloudsAlone::OnTransition);
}

TEST_F(WorldCameraStoreTest, FollowsAnArmyUntilItHasArrived) {
  Open(Local);
  auto army = EntityForTest(WorldShared::EntityType::Army, "army", {4, 4}, 1);
  army->pos.prev = {12, 4};
  army->pos.prevTS = 0;
  army->pos.nextTS = 1;  // long ago, so the army is shown at its destination
  continent->caches().AddOrUpdate(army);
  Dispatcher::Dispatch(FollowEntity{"army"});
  Frames(100);
  EXPECT_TRUE(director->IsFollowingTarget());
  const Vector3 there = director->CurrentLookAtPoint();
  EXPECT_LT(glm::distance(there, HexGrid::HexToWorld({4, 4}) + Vector3(0, 0, -9)), 0.5f);

  auto arrivedArmy = EntityForTest(WorldShared::EntityType::Army, "army", {10, 10}, 1, 2);
  // The cache drops a record whose ts isn't above the known one, so this record has to be newer
  // for the test to mean anything. The camera must then stay where it was and not go to {10, 10}.
  continent->caches().AddOrUpdate(arrivedArmy);
  Frames(50);
  EXPECT_LT(glm::distance(there, director->CurrentLookAtPoint()), 0.5f);
}

TEST_F(WorldCameraStoreTest, CenteredHexIsInTheMiddleOfTheScreen) {
  Open(Local);
  // The hexes mix odd and even q and r, which reveals an offset that is wrong in just some rows or
  // columns.
  for (const HexPos hex : {HexPos{9, 9}, {7, 8}, {8, 7}}) {
    Dispatcher::Dispatch(CenterOnHex{hex});
    Frames(100);
    EXPECT_EQ(WorldViewUtils::GetViewedHexPosition(), hex);
  }
}

TEST_F(WorldCameraStoreTest, MeasuresTheSpeedOfTheCamera) {
  Open(Local);
  // Keeps the director from moving the camera, so that the step made by hand is the whole motion.
  director->Disable();
  Frames(2);
  EXPECT_EQ(store.CameraSpeed(), 0);
  SceneObject& camera = store.Camera()->Owner();
  // The step is 5 units long (3-4-5 triangle) and takes one frame of 0.02 seconds: 5 / 0.02 = 250.
  camera.SetPosition(camera.Position() + Vector3(4, 0, 3));
  Frames(1);
  EXPECT_NEAR(store.CameraSpeed(), 250, 1);
}

}  // namespace
