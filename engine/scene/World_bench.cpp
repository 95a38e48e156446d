/*
 * Times frames with idle objects, the copying of a tree, failed name searches and tests of a Ref;
 * the last three have a baseline that does comparable work by plainer means. Each function creates
 * its own World, which must be gone before the next one starts. Work that is not to be measured
 * happens before the loop or while the timing is paused.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "engine/scene/World.h"

// Measures what idle objects cost in a frame, and compares copying a tree to creating each object.
namespace engine {
namespace {

struct Idle : Component {
  float speed = 1;
  std::string label = "label";
  Ref<SceneObject> target;
  static void describe(auto& type) { Fields<&Idle::speed, &Idle::label, &Idle::target>(type); }
};
REGISTER_CLASS(Idle, Component);

struct Busy : Component {
  int count = 0;
  void OnUpdate() override { ++count; }
};

// The argument is the number of idle objects beside the 100 busy ones.
void RunFrame(benchmark::State& state) {
  World world;
  for (int i = 0; i < state.range(0); ++i) {
    SceneObject* object = SceneObject::Create("Idle");
    for (int j = 0; j < 3; ++j) object->Add<Idle>();
  }
  for (int i = 0; i < 100; ++i) SceneObject::Create("Busy")->Add<Busy>();
  // The first frame starts the components and only then fills the list for OnPhysicsStep, so that
  // list is first visited in the second. Neither is part of the steady cost.
  world.RunFrame();
  world.RunFrame();
  for (auto _ : state) world.RunFrame();
}
BENCHMARK(RunFrame)->Arg(0)->Arg(10000);

// Adds ten branches with 99 leaves each, 1000 objects in all.
SceneObject* MakeTree(SceneObject* root) {
  for (int i = 0; i < 10; ++i) {
    SceneObject* branch = SceneObject::Create("Branch", root);
    for (int j = 0; j < 99; ++j) {
      SceneObject* leaf = SceneObject::Create("Leaf", branch);
      leaf->SetLocalPosition({1, 2, 3});
      Idle* idle = leaf->Add<Idle>();
      idle->speed = 2;
      // These 22 characters exceed the 15 that libstdc++ stores inside a string, so there each
      // label needs an allocation.
      idle->label = "a label of some length";
      idle->target = branch;
    }
  }
  return root;
}

void CopyObjectsBaseline(benchmark::State& state) {
  World world;
  for (auto _ : state) {
    SceneObject* root = MakeTree(SceneObject::Create("Root"));
    state.PauseTiming();
    DestroyNow(root);
    // DestroyNow keeps the memory, so it has to be freed here, or each iteration would leave 1001
    // objects behind.
    world.CarryOutDestructions();
    state.ResumeTiming();
  }
}
BENCHMARK(CopyObjectsBaseline);

void CopyObjects(benchmark::State& state) {
  World world;
  const SceneObject* source = MakeTree(SceneObject::CreateTemplate("Root"));
  for (auto _ : state) {
    SceneObject* root = source->Instantiate();
    state.PauseTiming();
    DestroyNow(root);
    world.CarryOutDestructions();
    state.ResumeTiming();
  }
}
BENCHMARK(CopyObjects);

// Searches ten thousand objects for a name that none of them has.
void FindMissingObject(benchmark::State& state) {
  World world;
  for (int i = 0; i < 10; ++i) MakeTree(SceneObject::Create("Root"));
  // No object is called Door, so Find ends without comparing any ancestors.
  for (auto _ : state) benchmark::DoNotOptimize(world.Find("Town/Hut/Door"));
}
BENCHMARK(FindMissingObject);

void FindMissingObjectBaseline(benchmark::State& state) {
  World world;
  for (int i = 0; i < 10; ++i) MakeTree(SceneObject::Create("Root"));
  const std::vector<SceneObject*> objects = world.AllObjects();
  for (auto _ : state) {
    benchmark::DoNotOptimize(std::ranges::find(objects, std::string_view("Door"), &SceneObject::Name));
  }
}
BENCHMARK(FindMissingObjectBaseline);

void TestRef(benchmark::State& state) {
  World world;
  const Ref<SceneObject> ref = SceneObject::Create("Object");
  int alive = 0;
  for (auto _ : state) {
    // Together with ClobberMemory, makes the compiler read the Ref again each time; otherwise it
    // could test it once for the whole loop.
    benchmark::DoNotOptimize(&ref);
    benchmark::ClobberMemory();
    alive += ref ? 1 : 0;
  }
  benchmark::DoNotOptimize(alive);
}
BENCHMARK(TestRef);

void TestRefBaseline(benchmark::State& state) {
  struct Cell {
    std::uint32_t number;
  };
  // Stands for a minimal checked handle: one load through the pointer and one comparison, here 5
  // with 5.
  Cell cell{5};
  struct {
    const Cell* cell;
    std::uint32_t number;
  } const handle{&cell, 5};
  int alive = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(&handle);
    benchmark::ClobberMemory();
    alive += handle.cell->number == handle.number ? 1 : 0;
  }
  benchmark::DoNotOptimize(alive);
}
BENCHMARK(TestRefBaseline);

}  // namespace
}  // namespace engine
