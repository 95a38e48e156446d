/*
 * Tests the viewer from touches to state: posted input events pass through the input manager and
 * the touch handler, and the tests then read the selection, the dragged model and the positions
 * from the state. The fixture advances time by hand in steps of 0.1 seconds, so holding a finger
 * is a matter of counting frames. The last test needs none of this and reads map folders from a
 * temporary directory.
 */
#include <gtest/gtest.h>

#include "client/devtools/zoo/ZooCameraToggle.h"
#include "client/devtools/zoo/ZooEntity.h"
#include "client/devtools/zoo/ZooLocalState.h"
#include "client/devtools/zoo/ZooMapContainer.h"
#include "client/devtools/zoo/ZooMapInputHandler.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/input/InputManager.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using Kind = engine::input::Event::Kind;

// Two models on open ground, 8 units apart, and a player with one finger, at ten frames per second.
struct ZooTest : testing::Test {
  ZooTest() {
    engine::screen::SetSize(1000, 500);
    // The thresholds are squared distances, so 100 means 10 pixels.
    input.TapSqrThreshold = 100;
    input.DragSqrThreshold = 100;
    // The filter is static, so one left behind by another test would still apply.
    InputManager::SetGlobalTouchFilter(nullptr);
    SceneObject* ground = SceneObject::Create("Ground");
    ground->SetLayer(engine::layers::Find("Ground"));
    auto* floor = ground->Add<engine::BoxCollider>();
    // Half the height of 1, so the top of the ground lies at y = 0, where the models stand.
    floor->SetCenter({0, -0.5f, 0});
    floor->SetSize({500, 1, 500});
    director.Initialize(&camera, nullptr, nullptr, 1);
    Frames(2);
  }
  ~ZooTest() override {
    // Runs before the members are destroyed, while the director and the touch handler that the
    // state was given still exist.
    state.Dispose();
    // Input events are global and would otherwise reach the next test.
    engine::input::Reset();
  }

  static ZooEntity& Model(const char* name, const Vector3& position) {
    SceneObject* object = SceneObject::Create(name);
    object->SetPosition(position);
    return *object->Add<ZooEntity>();
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      engine::input::BeginFrame();
      world.RunFrame();
      state.Tick();
    }
  }
  // Projects the model's current position, so it must be asked again after a model or the camera
  // has moved.
  Vector2 On(const ZooEntity& model) const { return Vector2(camera.WorldToScreen(model.getWorldPos())); }
  void Touch(Kind kind, Vector2 at) {
    engine::input::Post({kind, 0, at});
    Frames(1);
  }
  void Tap(Vector2 at) {
    Touch(Kind::TouchDown, at);
    Touch(Kind::TouchUp, at);
    Frames(5);  // so that the next tap is not a double tap
  }

  // Members are created from top to bottom: the world comes before the objects in it, and the
  // director and the touch handler before the state that uses them. The time step is in place
  // before the constructor's body runs its first frames.
  engine::World world;
  InputManager& input = *SceneObject::Create("Input")->Add<InputManager>();
  engine::Camera& camera = *SceneObject::Create("Camera")->Add<engine::Camera>();
  GroundCameraDirector& director = *SceneObject::Create("Director")->Add<GroundCameraDirector>();
  ZooEntity& left = Model("Left", {-4, 0, 0});
  ZooEntity& right = Model("Right", {4, 0, 0});
  ZooMapInputHandler fingers{director};
  ZooLocalState state{director, fingers};
  const engine::time::FixedStep step{0.1f};
};

TEST_F(ZooTest, TapSelectsAModelAndSecondTapDeselectsIt) {
  Tap(On(left));
  EXPECT_EQ(state.SelectedEntity(), &left.Owner());
  EXPECT_FALSE(fingers.IsDragCameraEnabled) << "the camera must follow the selected model, not the finger";
  Tap(On(right));
  EXPECT_EQ(state.SelectedEntity(), &right.Owner());
  // Near a corner of the screen, away from both models.
  Tap({10, 10});
  EXPECT_EQ(state.SelectedEntity(), &right.Owner()) << "a tap on the ground must keep the selection";
  Tap(On(right));
  EXPECT_EQ(state.SelectedEntity(), nullptr);
}

TEST_F(ZooTest, HoldingMovesAModelAndHoldingLongerRotatesIt) {
  const Vector2 startPoint = On(left);
  Touch(Kind::TouchDown, startPoint);
  // With the frame of the touch itself the finger has been down for three frames, or 0.3 seconds:
  // enough for dragging.
  Frames(2);
  EXPECT_TRUE(state.IsPressedEntityDraggable());
  // 40 pixels are beyond the threshold of 10, so this move starts the drag. The next one has to
  // carry the model along.
  Touch(Kind::TouchMove, startPoint + Vector2(40, 0));
  EXPECT_EQ(state.DraggedEntity(), &left.Owner());
  Touch(Kind::TouchMove, startPoint + Vector2(60, 0));
  EXPECT_GT(glm::distance(left.getWorldPos(), {-4, 0, 0}), 1);
  Touch(Kind::TouchUp, startPoint + Vector2(60, 0));
  EXPECT_EQ(state.DraggedEntity(), nullptr);

  Frames(5);
  const Vector3 position = right.getWorldPos();
  const Vector2 finger = On(right);
  Touch(Kind::TouchDown, finger);
  // Eight frames with the one of the touch, or 0.8 seconds, which turns holding into rotating.
  Frames(7);
  EXPECT_TRUE(state.IsPressedEntityRotatable());
  Touch(Kind::TouchMove, finger + Vector2(20, 0));
  Touch(Kind::TouchMove, finger + Vector2(50, 0));
  EXPECT_EQ(right.getWorldPos(), position);
  // The move to 20 pixels only starts the rotation. The 30 pixels from there to 50 turn the model
  // by -30 degrees, which reads as 330.
  EXPECT_NEAR(engine::ToEuler(right.Owner().Rotation()).y, 330, 1) << "each pixel must turn the model by a degree";
}

TEST_F(ZooTest, IgnoresActionsAfterDispose) {
  // The fixture's destructor calls this again, so a second call must do no harm.
  state.Dispose();
  // Dispatched directly, without a touch, so that only the state's own handling of the action is
  // tested.
  ReactiveViewLayer::Dispatcher::Dispatch(ZooTouchTapped{{{0, 0, 0}, &left.Owner()}});
  EXPECT_EQ(state.SelectedEntity(), nullptr);
}

TEST_F(ZooTest, TouchingTheGroundWithinItsRadiusSelectsAModel) {
  ZooRaycastHit hit;
  const auto touchedModel = [&](float x) {
    EXPECT_TRUE(fingers.CheckRayCollision(Vector2(camera.WorldToScreen({x, 0, 0})), hit));
    return hit.entity.Get();
  };
  // The model stands at x = -4, so its radius ends at -2: the first touch is 1.9 away from it, the
  // second 2.1.
  left.hitRadius = 2;
  EXPECT_EQ(touchedModel(-2.1f), &left.Owner());
  EXPECT_EQ(touchedModel(-1.9f), nullptr);
}

TEST(ZooMapContainerTest, FoldersWithoutMapFileAreListedToo) {
  const engine::TemporaryFolder folder;
  const std::filesystem::path maps = folder.Path();
  engine::WriteFile(maps / "Valley/Valley.json",
                    engine::AsBytes(R"({"SceneName": "valley_scn", "DisplayName": "The valley"})"));
  std::filesystem::create_directories(maps / "Hills");
  const engine::LogForTest log;
  WylCombatSim::ZooMapContainer container;
  // A folder that does not exist must neither throw nor add a map.
  container.LoadMapInfo(maps / "nowhere");
  container.LoadMapInfo(maps);
  EXPECT_EQ(container.GetSortedAvailableMapNames().m_Names, (std::vector<std::string>{"Hills", "Valley"}));
  EXPECT_EQ(container.Maps().at("Valley").m_SceneName, "valley_scn");
}

}  // namespace
