/*
 * Checks the loading and unloading of scenes, delayed activation, the time of destruction and the
 * absence of allocations in steady frames. The fixture offers two scene templates, Town and Sea,
 * each with a hall whose component refers to a gate. Queued requests take effect within RunFrame,
 * so the tests compare the state before and after it.
 */
#include "engine/scene/World.h"

#include <gmock/gmock.h>

#include "engine/core/CountAllocations.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

struct Resident : Component {
  Ref<SceneObject> neighbour;
  bool sawNeighbour = false;
  bool hasStarted = false;
  void OnCreate() override { sawNeighbour = neighbour && neighbour->IsActiveInHierarchy(); }
  void OnStart() override { hasStarted = true; }
  // Only the reference is described, so the two flags start as false in each copy.
  static void describe(auto& type) { Fields<&Resident::neighbour>(type); }
};
REGISTER_CLASS(Resident, Component);

struct WorldTest : testing::Test {
  WorldTest() {
    for (const char* name : {"Town", "Sea"}) {
      SceneObject* scene = scenes[name] = SceneObject::CreateTemplate(name);
      // The hall comes first: a test takes it from the front of Roots(), and its OnCreate looks at
      // a gate that follows it.
      Resident* resident = SceneObject::Create(std::string(name) + "Hall", scene)->Add<Resident>();
      resident->neighbour = SceneObject::Create(std::string(name) + "Gate", scene);
    }
    world.buildScenes = {"Town", "Sea"};
    // For an unknown name, the map adds a null pointer, which the world takes as not found.
    world.findScene = [this](std::string_view name) { return scenes[std::string(name)]; };
  }
  const LogForTest log;
  World world;
  std::map<std::string, SceneObject*> scenes;
};

TEST_F(WorldTest, LoadsScenesAloneOrInAdditionToOthers) {
  std::vector<std::string> loaded;
  world.onSceneLoaded = [](Scene&, World::Mode) { throw std::runtime_error("must not affect the next listener"); };
  world.onSceneLoaded += [&](Scene& scene, World::Mode) {
    Resident* resident = scene.Roots().front()->Get<Resident>();
    EXPECT_TRUE(resident->sawNeighbour);  // the whole scene exists before any component is notified
    EXPECT_FALSE(resident->hasStarted);
    loaded.push_back(scene.Name());
  };
  std::vector<std::string> unloaded;
  world.onSceneUnloaded = [&](const Scene& scene) { unloaded.push_back(scene.Name()); };
  const Ref<SceneObject> before = SceneObject::Create("Before");
  const Ref<SceneObject> kept = SceneObject::Create("Kept");
  // Called on the child, yet the test expects the root above it to survive.
  SceneObject::Create("Child", kept.Get())->KeepAcrossScenes();

  const auto town = world.LoadScene("Town");
  EXPECT_FALSE(world.IsLoaded("Town"));
  world.RunFrame();
  EXPECT_TRUE(town->IsDone());
  EXPECT_TRUE(world.Find("TownHall")->Get<Resident>()->hasStarted);
  EXPECT_FALSE(before);
  EXPECT_TRUE(kept);
  EXPECT_EQ(world.ActiveScene()->Name(), "Town");

  world.LoadScene("Sea", World::Mode::Additive);
  world.RunFrame();
  EXPECT_EQ(world.ActiveScene()->Name(), "Town");
  EXPECT_EQ(world.Find("SeaGate")->GetScene()->BuildIndex(), 1);
  EXPECT_THAT(loaded, testing::ElementsAre("Town", "Sea"));
  // The empty name is that of the scene the World starts with; Town was loaded alone and ended it,
  // while Sea replaced nothing.
  EXPECT_THAT(unloaded, testing::ElementsAre(""));

  const auto unloading = world.UnloadScene("Town");
  EXPECT_NE(world.Find("TownHall"), nullptr);
  world.RunFrame();
  EXPECT_TRUE(unloading->IsDone());
  EXPECT_EQ(world.Find("TownHall"), nullptr);
  EXPECT_THAT(unloaded, testing::ElementsAre("", "Town"));
  // Town was active; with it gone, the front of the remaining list, Sea, takes over.
  EXPECT_EQ(world.ActiveScene()->Name(), "Sea");
  EXPECT_TRUE(kept);
}

TEST_F(WorldTest, DelaysSceneUntilActivationIsAllowed) {
  const auto loading = world.LoadScene("Town");
  loading->allowActivation = false;
  world.RunFrame();
  EXPECT_EQ(loading->Progress(), 0.9f);
  EXPECT_EQ(world.Find("TownHall"), nullptr);
  loading->allowActivation = true;
  world.RunFrame();
  EXPECT_TRUE(world.IsLoaded("Town"));
}

TEST_F(WorldTest, RejectsUnknownScenes) {
  EXPECT_FALSE(world.CanLoad("Moon"));
  EXPECT_EQ(world.LoadScene("Moon"), nullptr);
  EXPECT_EQ(world.UnloadScene("Town"), nullptr);
}

TEST_F(WorldTest, DestroysAtTheEndOfTheFrameOrLater) {
  const time::FixedStep step{0.5f};
  SceneObject* parent = SceneObject::Create("Parent");
  const Ref<SceneObject> now = SceneObject::Create("Now", parent);
  const Ref<SceneObject> later = SceneObject::Create("Later", parent);
  Destroy(now);
  // The second request finds the object already destroyed, and must do nothing.
  Destroy(now);
  Destroy(nullptr);
  // With steps of 0.5, the first frame reaches 0.5, before the 0.9, and the second reaches 1.0,
  // after it.
  Destroy(later, 0.9f);
  EXPECT_EQ(parent->ChildCount(), 2u);
  world.RunFrame();
  EXPECT_FALSE(now);
  EXPECT_TRUE(later);
  world.RunFrame();
  EXPECT_EQ(parent->ChildCount(), 0u);
}

struct Mover : Component {
  void OnStart() override { StartRoutine(Turn(), "Turn"); }
  void OnUpdate() override { Owner().SetLocalPosition({time::Game(), 0, 0}); }
  void OnLateUpdate() override { height = Owner().Child(0)->Position().y; }
  Routine Turn() {
    // Each round goes through three kinds of waiting, so that the allocation test covers them all.
    for (;;) {
      Owner().SetLocalRotation(AngleAxis(time::Game(), {0, 1, 0}));
      co_await NextFrame();
      co_await Seconds(0.01f);
      co_await EndOfFrame();
    }
  }
  float height = 0;
};

TEST_F(WorldTest, AllocatesNothingInSteadyFrames) {
  for (int i = 0; i < 20; ++i) {
    SceneObject* object = SceneObject::Create("Mover");
    SceneObject::Create("Child", object);
    object->Add<Mover>();
  }
  // Lets the lists grow to their lasting size first; erasing from a vector keeps its capacity, so
  // later frames can reuse it.
  world.RunFrames(10);
  EXPECT_EQ(CountAllocations([&] { world.RunFrames(10); }), 0);
}

}  // namespace
}  // namespace engine
