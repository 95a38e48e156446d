/*
 * Checks which notifications components receive, and in which order, while objects are switched,
 * moved and destroyed. Teller writes its callbacks to a shared list, which the tests compare with
 * the expected sequence. Meddler runs a function given by the test inside a callback, and Chaos
 * makes random changes there while it checks its own order. Destroy waits for
 * CarryOutDestructions, whereas DestroyNow takes effect within the call.
 */
#include "engine/scene/Component.h"

#include <gmock/gmock.h>

#include <random>
#include <stdexcept>

#include "engine/core/LogForTest.h"
#include "engine/core/NotifyAll.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> events;
// Empties the list as well, so each expectation covers only what happened since the previous call.
std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }

struct Teller : Component {
  void OnCreate() override { AddEvent("create"); }
  void OnEnable() override { AddEvent("enable"); }
  void OnStart() override { AddEvent("start"); }
  void OnPhysicsStep() override { AddEvent("step"); }
  void OnUpdate() override { AddEvent("update"); }
  void OnLateUpdate() override { AddEvent("late"); }
  void OnDisable() override { AddEvent("disable"); }
  void OnDestroy() override { AddEvent("destroy"); }
  void OnPause(bool paused) override { AddEvent(paused ? "pause" : "resume"); }
  void OnQuit() override { AddEvent("quit"); }
  void AddEvent(const std::string& event) { events.push_back(ObjectName() + " " + event); }
};

struct ComponentTest : testing::Test {
  // The list is global and may still hold events of an earlier test.
  ComponentTest() { events.clear(); }
  World world;
};

TEST_F(ComponentTest, ReceivesLifecycleNotificationsInOrder) {
  SceneObject* object = SceneObject::Create("A");
  Teller* teller = object->Add<Teller>();
  EXPECT_THAT(TakeEvents(), ElementsAre("A create", "A enable"));
  world.RunFrame();
  EXPECT_THAT(TakeEvents(), ElementsAre("A start", "A update", "A late"));
  world.RunFrame();
  // The first frame had no physics step; from here on, the step precedes the update.
  EXPECT_THAT(TakeEvents(), ElementsAre("A step", "A update", "A late"));
  teller->SetEnabled(false);
  object->SetActive(false);
  // Enabling has no effect while the object is inactive, so the frame adds no events. OnEnable
  // follows when the object is activated below.
  teller->SetEnabled(true);
  world.RunFrame();
  EXPECT_THAT(TakeEvents(), ElementsAre("A disable"));
  object->SetActive(true);
  world.Pause(true);
  Destroy(teller);
  // There is no sign of the destruction yet, as Destroy only requests it.
  EXPECT_THAT(TakeEvents(), ElementsAre("A enable", "A pause"));
  const Ref<Teller> ref = teller;
  world.CarryOutDestructions();
  EXPECT_THAT(TakeEvents(), ElementsAre("A disable", "A destroy"));
  EXPECT_FALSE(ref);
  EXPECT_TRUE(object->Components().empty());
}

TEST_F(ComponentTest, IsCreatedOnceItsObjectIsActive) {
  SceneObject* parent = SceneObject::Create("A");
  SceneObject* child = SceneObject::Create("B", parent);
  parent->SetActive(false);
  child->Add<Teller>();
  parent->Add<Teller>()->SetEnabled(false);
  EXPECT_THAT(TakeEvents(), ElementsAre());
  parent->SetActive(true);  // parents first; a disabled component is created, but not enabled
  EXPECT_THAT(TakeEvents(), ElementsAre("A create", "B create", "B enable"));
  SceneObject::Create("C")->SetActive(false);
  DestroyNow(parent);
  // OnDisable reaches the whole tree before the first OnDestroy. A was never enabled, so it
  // receives only OnDestroy.
  EXPECT_THAT(TakeEvents(), ElementsAre("B disable", "A destroy", "B destroy"));
}

TEST(Component, ReceivesOnQuitBeforeAnythingIsDestroyed) {
  {
    World world;
    SceneObject::Create("A")->Add<Teller>();
    SceneObject::Create("B")->Add<Teller>();
    world.Find("B")->KeepAcrossScenes();  // it outlives the others
    TakeEvents();
  }
  // Both receive OnQuit before either is disabled. A is then destroyed completely before B, which
  // was kept across scenes.
  EXPECT_THAT(TakeEvents(), ElementsAre("B quit", "A quit", "A disable", "A destroy", "B disable", "B destroy"));
}

// Each destruction creates a successor, so a world that destroyed objects until none were left
// would never finish.
struct Phoenix : Teller {
  void OnDestroy() override { SceneObject::Create("Phoenix")->Add<Phoenix>(); }
};

// There is nothing to compare: the test passes if the destructor of the world returns.
TEST(Component, CannotRecreateItselfForeverWhenTheWorldEnds) {
  World world;
  SceneObject::Create("Phoenix")->Add<Phoenix>();
}

struct Faulty : Teller {
  void OnUpdate() override { throw std::runtime_error("update failed"); }
};

TEST_F(ComponentTest, ExceptionsAreLoggedAndDoNotAffectOthers) {
  LogForTest log;
  SceneObject* object = SceneObject::Create("A");
  object->Add<Faulty>();
  object->Add<Teller>();
  world.Update();
  world.Update();  // a component that threw is updated again
  const std::vector<std::string> lines = log.Take();
  EXPECT_THAT(lines, testing::SizeIs(2));
  EXPECT_THAT(lines,
              testing::Each(testing::AllOf(testing::StartsWith("engine.Faulty on A:"), HasSubstr("update failed"))));
  // Faulty replaces the update of Teller and adds no such event, so both come from the second
  // component, which is updated although the first one threw.
  EXPECT_THAT(TakeEvents(), testing::Contains("A update").Times(2));
}

// Its callbacks change the objects that are just being notified.
struct Meddler : Component {
  std::function<void(Meddler&)> onStart, onUpdate, onDestroy;
  void OnStart() override {
    if (onStart) onStart(*this);
  }
  void OnUpdate() override {
    if (onUpdate) onUpdate(*this);
  }
  void OnDestroy() override {
    if (onDestroy) onDestroy(*this);
  }
};

TEST_F(ComponentTest, MayChangeTheWorldDuringNotifications) {
  SceneObject* object = SceneObject::Create("A");
  auto* first = object->Add<Meddler>();
  SceneObject* other = SceneObject::Create("B");
  other->Add<Teller>();
  // The component switches itself off between OnStart and its first update, which must then be
  // skipped in the same frame.
  first->onStart = [](Meddler& self) { self.SetEnabled(false); };
  first->onUpdate = [](Meddler&) { FAIL() << "a component that is switched off must not be updated"; };
  world.RunFrame();
  first->onUpdate = [&](Meddler& self) {
    SceneObject::Create("C")->Add<Teller>();  // is not updated in this pass
    DestroyNow(other);
    DestroyNow(&self.Owner());
    EXPECT_FALSE(self.IsAlive());  // destroyed, but its memory is still valid
    self.SetEnabled(false);
    // StartRoutine has to refuse before it touches the routine, which is empty here.
    EXPECT_FALSE(self.StartRoutine({}));
  };
  first->SetEnabled(true);
  TakeEvents();
  world.Update();
  // B is updated before the Meddler destroys it. C is created and enabled at once, but its start
  // and update wait for the next pass.
  EXPECT_THAT(TakeEvents(), ElementsAre("B update", "C create", "C enable", "B disable", "B destroy"));
  world.CarryOutDestructions();
  world.Update();
  EXPECT_THAT(TakeEvents(), ElementsAre("C start", "C update"));
}

TEST(InitialState, RemovesListenersWhileTheyAreCalled) {
  Action<> onClick;
  std::string calls;
  onClick += [&] { calls += "own "; };
  InitialState initialState;
  initialState.Keep(onClick);
  // Restoring removes this listener and the one added after it during the call. The first click
  // therefore gives "own first", without "second", and the second click only "own".
  onClick += [&] { calls += "first ", initialState.Restore(); };
  onClick += [&] { calls += "second "; };
  NotifyAll("a click", onClick);
  NotifyAll("a click", onClick);
  EXPECT_EQ(calls, "own first own ");
}

TEST_F(ComponentTest, OnDestroyMayMoveAChildOutOfTheTree) {
  SceneObject* parent = SceneObject::Create("A");
  SceneObject* child = SceneObject::Create("B", parent);
  parent->Add<Meddler>()->onDestroy = [&](Meddler&) { child->SetParent(nullptr); };
  child->Add<Teller>();
  TakeEvents();
  DestroyNow(parent);
  // B is disabled along with the tree, then OnDestroy of A moves it to the top level, where it is
  // active again. It must not receive OnDestroy.
  EXPECT_THAT(TakeEvents(), ElementsAre("B disable", "B enable"));
  EXPECT_EQ(world.Find("B"), child);
}

// Does something random to a random object in every callback, and checks the order of its own callbacks.
struct Chaos : Component {
  // Shared by all instances and seeded by the test, so that a failing sequence can be repeated.
  inline static std::minstd_rand random;
  inline static std::vector<Ref<SceneObject>> objects;
  bool isCreated = false, isOn = false, isStarted = false, isOver = false;

  // In these checks, exchange sets the flag and returns its old value, so a callback that arrives
  // twice fails as well as one that arrives too early.
  void OnCreate() override { Check(!std::exchange(isCreated, true)); }
  void OnEnable() override { Check(isCreated && !std::exchange(isOn, true)); }
  void OnStart() override { Check(isOn && !std::exchange(isStarted, true)); }
  void OnUpdate() override { Check(isOn && isStarted && IsActiveAndEnabled()); }
  void OnLateUpdate() override { Check(isOn && isStarted && IsActiveAndEnabled()); }
  void OnDisable() override { Check(std::exchange(isOn, false)); }
  void OnDestroy() override { Check(isCreated && !isOn && !std::exchange(isOver, true)); }

  static void Check(bool isInOrder) {
    EXPECT_TRUE(isInOrder);
    // Acting inside a callback can trigger further callbacks, which check and act in turn.
    // Destroyed objects stay in the list, so the limit of 500 also ends the changes in a long run.
    if (Roll(4) == 0 && objects.size() < 500) Act();
  }
  static std::size_t Roll(std::size_t sides) { return random() % sides; }
  static void Act() {
    SceneObject* object = objects[Roll(objects.size())].Get();
    if (!object) return;
    Chaos* chaos = object->Get<Chaos>();
    // Cases 6 to 8 need a component, so without one the roll stays between 0 and 5.
    switch (Roll(chaos ? 9 : 6)) {
      case 0: return object->SetActive(!object->IsActive());
      // The new parent may be the object itself, one of its descendants, or null if it has been
      // destroyed; SetParent has to cope with all of these.
      case 1: return object->SetParent(objects[Roll(objects.size())].Get());
      case 2: return objects.push_back(SceneObject::Create("Object", Roll(2) ? object : nullptr));
      case 3: object->Add<Chaos>(); return;
      case 4: return Destroy(object);
      case 5: return DestroyNow(object);
      case 6: return DestroyNow(chaos);
      case 7: return chaos->SetEnabled(!chaos->IsEnabled());
      case 8: chaos->StartRoutine(Work()); return;
    }
  }
  static Routine Work() {
    for (std::size_t i = Roll(5); i > 0; --i) {
      // The action may destroy the component that runs this routine, or deactivate its object,
      // while the routine is in the middle of a step.
      Check(true);
      co_await NextFrame();
    }
  }
};

TEST_F(ComponentTest, ReceivesNotificationsInOrderDespiteRandomChanges) {
  const LogForTest log;
  for (unsigned seed = 1; seed <= 100; ++seed) {
    Chaos::random.seed(seed);
    Chaos::objects.clear();
    for (int i = 0; i < 20; ++i) {
      Chaos::objects.push_back(SceneObject::Create("Object"));
      // These objects are not in the list, so no action can pick them, and their components keep
      // causing changes even if all listed objects are gone.
      SceneObject::Create("Own")->Add<Chaos>();
    }
    world.RunFrames(20);
    for (const Chaos* chaos : world.FindComponents<Chaos>()) {
      EXPECT_TRUE(chaos->isCreated);
      // Whatever happened in between, the last notice received must match the final state.
      EXPECT_EQ(chaos->isOn, chaos->IsActiveAndEnabled());
    }
    for (SceneObject* object : world.AllObjects(Inactive::Included)) Destroy(object);
    world.CarryOutDestructions();
    // Stops at the first failing seed, which is enough to replay the sequence.
    if (HasFailure()) FAIL() << "the failures above came with the random seed " << seed;
  }
}

}  // namespace
}  // namespace engine
