/*
 * Checks the order in which a component gets its notices over several frames. Teller appends each
 * notice to the shared string heard, and Frame takes the world through one frame. Heard returns
 * the record and empties it, so each check sees only what happened since the one before.
 */
#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// One frame as the frame loop takes it, without drawing.
void Frame(World& world) {
  time::BeginFrame();
  world.DeliverMessages();
  world.PhysicsStep();
  world.Update();
  world.ResumeRoutines();
  world.LateUpdate();
  // Destructions come after both updates, so an object passed to Destroy before the frame still
  // gets its update in it.
  world.CarryOutDestructions();
  world.EndFrame();
}

std::string heard;

struct Teller : Component {
  std::string name;
  Ref<Teller> other;
  void OnCreate() override { Tell("create"); }
  void OnEnable() override { Tell("enable"); }
  void OnStart() override { Tell("start"); }
  void OnUpdate() override { Tell("update"); }
  void OnDisable() override { Tell("disable"); }
  void OnDestroy() override { Tell("destroy"); }
  void Tell(const char* what) { heard += name + what + " "; }
  static void describe(auto& type) {
    type.field("name", &Teller::name);
    type.field("other", &Teller::other);
  }
};
REGISTER_CLASS(Teller, Component);

std::string Heard() { return std::exchange(heard, {}); }

TEST(Scene, NoticesComeInTheirOrder) {
  World world;
  SceneObject* object = SceneObject::Create("Object");
  Teller* teller = object->Add<Teller>();
  EXPECT_EQ(Heard(), "create enable ");
  Frame(world);
  EXPECT_EQ(Heard(), "start update ");
  Frame(world);
  EXPECT_EQ(Heard(), "update ");
  teller->SetEnabled(false);
  Frame(world);
  EXPECT_EQ(Heard(), "disable ");
  object->SetActive(false);
  // Enabling a component on an inactive object gives no notice yet. It comes with SetActive, and
  // start is not repeated.
  teller->SetEnabled(true);
  EXPECT_EQ(Heard(), "");
  object->SetActive(true);
  const Ref<SceneObject> ref = object;
  Destroy(ref);
  Frame(world);
  EXPECT_EQ(Heard(), "enable update disable destroy ");
  EXPECT_FALSE(ref);
}

}  // namespace
}  // namespace engine
