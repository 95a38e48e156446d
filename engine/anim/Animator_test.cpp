/*
 * Drives an animator through a controller with three states and checks the state, the position of
 * a leg and the events that reach a component. The clips give the leg distinct x values, so its
 * position tells which clip is playing and how far it is. Each frame lasts half a second and takes
 * at most one transition, and the expected numbers follow from that. A second controller replaces
 * one clip of the first, to test changes during playback.
 */
#include "engine/anim/Animator.h"

#include <gmock/gmock.h>

#include "engine/assets/ContentTest.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Records the argument of each call, so tests can check both how often an event was sent and with
// what.
struct Gun : Component {
  std::vector<std::string> shots;
  void Fire(const std::string& with) { shots.push_back(with); }
  static void describe(auto& type) { type.method("Fire", &Gun::Fire); }
};
REGISTER_CLASS(Gun, Component);

struct AnimatorTest : ContentTest {
  AnimatorTest() {
    Write("animations/Rest.json", R"({ "loop": true, "tracks": { ".": { "pos.y": [[0, 0], [1, 0]] } } })");
    Write("animations/Walk.json", R"({ "loop": true, "tracks": { "Leg": { "pos.x": [[0, 1], [2, 3]] } } })");
    Write("animations/Shoot.json", R"({ "tracks": { "Leg": { "pos.x": [[0, 5], [1, 5]] } },
                                        "events": [{ "time": 0.5, "call": "Fire", "with": "arrow" }] })");
    Write("animations/Limp.json", R"({ "loop": true, "tracks": { "Leg": { "pos.x": [[0, 9], [2, 9]] } } })");
    Write("animations/Land.json",
          R"({ "tracks": { "Leg": { "pos.y": [[0, 1], [1, 0]] } }, "events": [{ "time": 1, "call": "Fire" }] })");
    Write("data/Soldier.json", R"({ "AnimatorController": { "start": "Rest", "parameters": { "Pace": 1 },
      "states": {
        "Rest": { "clip": "Rest", "transitions": [{ "to": "Walk", "when": ["Move"], "fade": 1 }] },
        "Walk": { "clip": "Walk", "speed": "Pace", "transitions": [{ "to": "Rest", "when": ["!Move"] }] },
        "Shoot": { "clip": "Shoot", "transitions": [{ "to": "Rest", "atEnd": true }] } },
      "fromAny": [{ "to": "Shoot", "when": ["AttackState=2"] }] } })");
    Write("data/Wounded.json",
          R"({ "AnimatorOverrideController": { "controller": "Soldier", "clips": { "Walk": "Limp" } } })");
    animator->SetController(resources::Load<AnimatorController>("Soldier"));
  }
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) {
      time::BeginFrame();
      Animated::AdvanceAll();
    }
  }
  float Leg() const { return leg->LocalPosition().x; }

  SceneObject* soldier = SceneObject::Create("Soldier");
  SceneObject* leg = SceneObject::Create("Leg", soldier);
  // Events go to the object that owns the animator, so the gun sits there and not on the leg.
  Gun* gun = soldier->Add<Gun>();
  Animator* animator = soldier->Add<Animator>();
  const time::FixedStep step{0.5f};
};

TEST_F(AnimatorTest, ParametersTriggerTransitions) {
  EXPECT_EQ(animator->State(), "Rest");
  animator->SetBool("Move", /*value=*/true);
  Step();
  EXPECT_EQ(animator->State(), "Walk");
  EXPECT_FLOAT_EQ(Leg(), 0.75f);  // halfway from rest to 1.5
  Step();
  // The fade of 1 second is complete, and 1 second into Walk the leg is halfway from 1 to 3.
  EXPECT_FLOAT_EQ(Leg(), 2);
  // Pace controls the speed of Walk, so 0 halts the clip, but transitions are still checked.
  animator->SetFloat("Pace", 0);
  Step();
  EXPECT_FLOAT_EQ(Leg(), 2);
  animator->SetBool("Move", /*value=*/false);
  Step();
  EXPECT_EQ(animator->State(), "Rest");
  EXPECT_FLOAT_EQ(Leg(), 0);  // Rest does not move the leg, so it returns to 0
}

TEST_F(AnimatorTest, TriggerAllowsOneTransition) {
  animator->SetTrigger("Move");
  Step();
  EXPECT_EQ(animator->State(), "Walk");
  // Taking the transition has set Move back to 0, which fulfils the condition "!Move" for the way
  // back.
  Step();
  EXPECT_EQ(animator->State(), "Rest");
  animator->SetTrigger("Move");
  animator->ResetTrigger("Move");
  Step();
  EXPECT_EQ(animator->State(), "Rest");
}

TEST_F(AnimatorTest, ClipFiresEventsOnceAndTransitionsAtItsEnd) {
  animator->SetFloat("AttackState", 2);
  Step();
  EXPECT_EQ(animator->State(), "Shoot");
  // The first frame covers 0 to 0.5 without its end, so the event at 0.5 is left for the next
  // frame.
  EXPECT_THAT(gun->shots, IsEmpty());
  animator->SetFloat("AttackState", 0);
  // Covers 0.5 up to the end of the clip, which sends the event and marks the clip as over. The
  // frame after that takes the atEnd transition.
  Step();
  EXPECT_THAT(gun->shots, ElementsAre("arrow"));
  Step();
  EXPECT_EQ(animator->State(), "Rest");
  EXPECT_THAT(gun->shots, ElementsAre("arrow"));
}

TEST_F(AnimatorTest, EventAtClipEndFiresOnce) {
  animator->Override("Walk", resources::Load<AnimationClip>("Land"));
  animator->SetBool("Move", /*value=*/true);
  // The second frame reaches the end at 1 second and sends the event. The other four must not
  // repeat it, though the state stays the same.
  Step(6);
  EXPECT_EQ(animator->State(), "Walk");
  // The event has no "with", so the argument is empty.
  EXPECT_THAT(gun->shots, ElementsAre(""));
}

TEST_F(AnimatorTest, OverridesReplaceClipsDuringPlayback) {
  animator->Play("Walk", 0.5f);
  // Half of 2 seconds is 1 second, where x is 2; Play poses without waiting for a frame.
  EXPECT_FLOAT_EQ(Leg(), 2);
  // Otherwise "!Move" would lead from Walk to Rest in the next frame.
  animator->SetBool("Move", /*value=*/true);
  EXPECT_FALSE(animator->HasOverrides());
  animator->SetController(resources::Load<AnimatorController>("Wounded"));
  // Wounded refers to Soldier, so both have the same states and playback continues with Limp in
  // place of Walk.
  EXPECT_EQ(animator->State(), "Walk");
  EXPECT_TRUE(animator->Bool("Move"));
  Step();
  EXPECT_FLOAT_EQ(Leg(), 9);

  EXPECT_TRUE(animator->Override("Rest", resources::Load<AnimationClip>("Shoot")));
  EXPECT_FALSE(animator->Override("Nothing", nullptr));
  std::vector<std::string> names;
  for (const AnimationClip* clip : animator->Clips()) names.push_back(clip->Name());
  // In the order of the states: Rest, now replaced, then Shoot itself, then Walk with the clip
  // from Wounded.
  EXPECT_THAT(names, ElementsAre("Shoot", "Shoot", "Limp"));
}

TEST_F(AnimatorTest, LogsMissingStatesAndStopsWithoutController) {
  animator->Play("Fly");
  EXPECT_THAT(log.TakeText(), HasSubstr("Soldier has no state Fly to play"));
  EXPECT_EQ(animator->State(), "Rest");
  animator->SetController(nullptr);
  // Without a controller, Play returns without effect and frames leave the animator alone.
  animator->Play("Walk");
  Step();
  EXPECT_EQ(animator->State(), "");
}

}  // namespace
}  // namespace engine
