/*
 * Drives BaseMoveStore with simulated touches and checks its state and the camera's view. Tests
 * name hexes, which At turns into screen positions through the real camera, and Frame feeds the
 * touches in and advances the world. The store and the camera are singletons, so the fixture has
 * to bring both into a known state and detach them afterwards.
 */
#include "client/region/relocation/BaseMoveStore.h"

#include <gtest/gtest.h>

#include "client/session/NoxTimeManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using Kind = engine::input::Event::Kind;
using ReactiveViewLayer::Dispatcher;

// Simulates touches on the world map.
struct BaseMoveTest : testing::Test {
  BaseMoveTest() {
    engine::input::Reset();
    engine::screen::SetSize(1000, 500);
    auto* input = SceneObject::Create("Input")->Add<InputManager>();
    input->TapSqrThreshold = 500;
    input->DragSqrThreshold = 100;
    // Also clears the store's state, so the hex tapped last starts out as Invalid.
    Dispatcher::Dispatch(ContinentContextChanged{ClientContinentForTest()});
    const std::string settings = "Config/ScriptableObjects/WorldMapCameraConfig";
    camera.Init(*SceneObject::Create("Map"), {0, 0, 0}, HexGrid::HexToWorld({15, 15}), HexGrid::HexToWorld({8, 8}),
                WorldCameraMode::Local, {settings, settings, settings});
    camera.RegisterHandlers();
    Dispatcher::Dispatch(WorldInitialized());
    for (int i = 0; i < 3; ++i) Frame();
  }
  // Shutdown comes while the camera's handlers are still registered and takes the store's OnUpdate
  // off the time manager. The empty context then clears the state for the next test.
  ~BaseMoveTest() override {
    Dispatcher::Dispatch(WorldShutdown());
    camera.UnregisterHandlers();
    Dispatcher::Dispatch(ContinentContextChanged());
    engine::input::Reset();
  }

  // Events are posted before BeginFrame so that they belong to this frame. The time manager's
  // update is raised by hand, after the world has run, and calls BaseMoveStore::OnUpdate.
  void Frame(std::vector<engine::input::Event> posted = {}) {
    for (auto& event : posted) engine::input::Post(event);
    engine::input::BeginFrame();
    world.RunFrame();
    NoxTimeManager::Instance().OnUpdate();
  }
  Vector2 At(HexPos hex) const { return Vector2(camera.Camera()->WorldToScreen(HexGrid::HexToWorld(hex))); }
  void Tap(HexPos hex) {
    Frame({{Kind::TouchDown, 0, At(hex)}});
    Frame({{Kind::TouchUp, 0, At(hex)}});
  }
  void DragTo(HexPos from, HexPos to) {
    // Both points are computed before the first touch, because a drag that moves the camera would
    // change what At returns.
    const Vector2 start = At(from);
    const Vector2 end = At(to);
    Frame({{Kind::TouchDown, 0, start}});
    // Goes halfway first, so that the drag consists of two moves. The finger stays down at the
    // end; lifting it is up to the caller.
    Frame({{Kind::TouchMove, 0, (start + end) * 0.5f}});
    Frame({{Kind::TouchMove, 0, end}});
  }
  const BaseMoveState& State() const { return *store.GetState(); }

  engine::World world;
  WorldCameraStore& camera = WorldCameraStore::Instance();
  BaseMoveStore& store = BaseMoveStore::Instance();
  const engine::time::FixedStep step{0.02f};
};

TEST_F(BaseMoveTest, TheBaseFollowsTheFingerThatTouchesIt) {
  Tap({7, 8});
  EXPECT_FALSE(State().IsMovingBase());
  // Without a position the action carries Invalid, for which the store substitutes the tapped hex
  // {7, 8}.
  Dispatcher::Dispatch(InitBaseMove{"home"});
  EXPECT_TRUE(State().IsMovingBase());
  EXPECT_EQ(State().BaseMoveHex, HexPos(7, 8)) << "the move must begin at the hex that was tapped last";

  int changes = 0;
  const engine::Action<> count = [&] { ++changes; };
  const engine::Vector3 view = camera.CameraDirector()->CurrentLookAtPoint();
  DragTo({7, 8}, {9, 7});
  // Listens during a single frame only, after the drag has reached its hex, so the changes made by
  // the drag itself are not counted.
  store.onChanged += count;
  Frame();
  store.onChanged -= count;
  EXPECT_EQ(changes, 0) << "a resting finger must cause no changes";
  EXPECT_TRUE(State().IsDragging());
  EXPECT_EQ(State().GetBaseMoveHex(), HexPos(9, 7));
  // The press on the base has disabled camera dragging, so the view must not have moved.
  EXPECT_EQ(camera.CameraDirector()->CurrentLookAtPoint(), view);
  Frame({{Kind::TouchUp, 0, At({9, 7})}});
  EXPECT_FALSE(State().IsDragging());
  EXPECT_EQ(State().BaseMoveHex, HexPos(9, 7));

  Tap({9, 7});
  EXPECT_TRUE(State().IsMovingBase());
  Tap({6, 8});
  EXPECT_FALSE(State().IsMovingBase()) << "a tap elsewhere must end the move";
  Dispatcher::Dispatch(InitBaseMove{"home", {5, 4}});
  EXPECT_EQ(State().BaseMoveHex, HexPos(5, 4)) << "a place that a button has found need not be tapped";
}

TEST_F(BaseMoveTest, ADragBesideTheBaseMovesTheCamera) {
  Dispatcher::Dispatch(SetBaseMoveHex{"home", {7, 8}});
  const engine::Vector3 view = camera.CameraDirector()->CurrentLookAtPoint();
  // {9, 7} is not the base's hex, so the press leaves CanMove false and the store ignores the drag
  // start.
  DragTo({9, 7}, {7, 7});
  EXPECT_FALSE(State().IsDragging());
  EXPECT_NE(camera.CameraDirector()->CurrentLookAtPoint(), view);
  EXPECT_EQ(State().BaseMoveHex, HexPos(7, 8));
}

TEST_F(BaseMoveTest, MoveEndsWhenPlayerReturnsToMap) {
  Dispatcher::Dispatch(SetBaseMoveHex{"home", {7, 8}});
  Dispatcher::Dispatch(WorldShutdown());
  // This is the action that ends the move; the shutdown only stops the updates. The hex survives
  // both.
  Dispatcher::Dispatch(WorldInitialized());
  EXPECT_FALSE(State().IsMovingBase());
  EXPECT_EQ(State().BaseMoveHex, HexPos(7, 8));
}

}  // namespace
