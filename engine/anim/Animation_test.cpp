/*
 * Plays two clips on a small tower in frames of half a second and checks the resulting placement,
 * component field and playing state. The fixture writes the clips as content files before it loads
 * them, so loading and binding by path are covered too.
 */
#include "engine/anim/Animation.h"

#include <gmock/gmock.h>

#include "engine/assets/ContentTest.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

struct Lamp : Component {
  float light = 0;
  static void describe(auto& type) { Fields<&Lamp::light>(type); }
};
REGISTER_CLASS(Lamp, Component);

struct AnimationTest : ContentTest {
  AnimationTest() {
    Write("animations/Turn.json", R"({ "tracks": {
      ".": { "pos.y": [[0, 1], [2, 3]], "rot.x": [[0, 90], [1, 90]], "rot.z": [[0, 0], [2, 180]] },
      "Top": { "Lamp.light": [[0, 0], [1, 8]] } } })");
    Write("animations/Swing.json",
          R"({ "loop": true, "tracks": { ".": { "scale.x": [[0, 1], [1, 2]] }, "Gone": { "pos.x": [[0, 0]] } } })");
    top->Add<Lamp>();
    animation->clips = {resources::Load<AnimationClip>("Turn"), resources::Load<AnimationClip>("Swing")};
  }
  void Step() {
    time::BeginFrame();
    Animated::AdvanceAll();
  }

  SceneObject* tower = SceneObject::Create("Tower");
  SceneObject* top = SceneObject::Create("Top", tower);
  Animation* animation = tower->Add<Animation>();
  const time::FixedStep step{0.5f};
};

TEST_F(AnimationTest, MovesTrackedPropertiesAndKeepsLastPose) {
  animation->Play();
  // Play poses the object at once, before any frame has passed.
  EXPECT_EQ(tower->LocalPosition().y, 1);
  Step();
  Step();
  // After two frames, 1 second of 2 has passed, which is halfway from 1 to 3.
  EXPECT_FLOAT_EQ(tower->LocalPosition().y, 2);
  EXPECT_TRUE(Near(tower->LocalRotation() * Vector3(0, 1, 0), FromEuler({90, 0, 90}) * Vector3(0, 1, 0)));
  EXPECT_FLOAT_EQ(top->Get<Lamp>()->light, 8);
  EXPECT_TRUE(animation->IsPlaying());
  // Seven frames make 3.5 seconds, well past the end, and the pose stays at the last keys.
  for (int i = 0; i < 5; ++i) Step();
  EXPECT_FALSE(animation->IsPlaying());
  EXPECT_FLOAT_EQ(tower->LocalPosition().y, 3);
}

TEST_F(AnimationTest, LoopsUntilStoppedAndReportsMissingObjects) {
  animation->Play("Swing");
  // Only the track without an object is reported; the other track of the clip still plays.
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("Tower has no pos.x in Gone, which the clip Swing animates"));
  for (int i = 0; i < 3; ++i) Step();
  // 1.5 seconds wrap to 0.5 in a clip of 1 second, halfway from 1 to 2.
  EXPECT_FLOAT_EQ(tower->LocalScale().x, 1.5f);
  tower->SetActive(false);
  EXPECT_FALSE(animation->IsPlaying());
  animation->Play("Nothing");
  EXPECT_FALSE(animation->IsPlaying());
}

}  // namespace
}  // namespace engine
