/*
 * Builds a town, lets it settle for 300 untimed frames and then times single frames of it. The
 * constructor of BusyTown logs in and opens the region before anything is placed, and the
 * destructor shuts the region down again. The argument chooses between PutPeopleToWork and
 * PutFigures, while the mounts are added in both cases, so the two results differ by the cost of
 * navigation, jobs and the pile.
 */
#include <benchmark/benchmark.h>

#include "client/region/BuildingStore.h"
#include "client/region/harvest/ResourcePileAnimationController.h"
#include "client/region/HomeBaseTest.h"
#include "client/region/life/VillagerNav.h"
#include "client/region/life/VillagerNavManager.h"
#include "client/region/RegionActions.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/anim/Animated.h"
#include "engine/assets/Resources.h"

// Measures a frame without rendering, in a town with eight villagers at work, five mounts on their perches and a
// growing pile. For comparison, `atWork:0` has no pile, and villagers who only play their animations.
namespace {

using engine::SceneObject;
using engine::Vector3;

constexpr int kVillagers = 8, kMounts = 5;

struct BusyTown : HomeBaseTest {
  BusyTown() {
    BuildingStore::EnsureInstance();
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    ReactiveViewLayer::Dispatcher::Dispatch(RegionInitialized{"b1"});
    engine::time::SetFixedStep(1 / 60.0f);
  }
  ~BusyTown() override { ReactiveViewLayer::Dispatcher::Dispatch(RegionShutdown()); }
  // The base is a test fixture, which cannot be constructed outside a test until it has a body.
  void TestBody() override {}

  SceneObject* Put(const char* name, const Vector3& at) {
    return engine::resources::LoadTemplate(name)->Instantiate(at, engine::kNoRotation);
  }
  void PutPeopleToWork() {
    auto* manager = SceneObject::Create("Life")->Add<VillagerNavManager>();
    // The jobs run from (10, 40) to (59, 12) and alternate between gathering and walking, one for
    // each villager.
    for (int i = 0; i < kVillagers; ++i) {
      auto* job = SceneObject::Create("Job")->Add<VillagerJob>();
      job->Owner().SetPosition({10 + 7 * i, 0, 40 - 4 * i});
      job->JobType = i % 2 == 0 ? VillagerJob::jobType::GatherHere : VillagerJob::jobType::WalkToHere;
      VillagerNavManager::AddJob(*job);
      manager->AddVillager(*Put("chr_tl_gatherer_02_pre", {6 + 4 * i, 0, 32})->Get<VillagerNav>());
    }
    Put("Prefabs/Region/HarvestPile", {36, 0, 36})->Get<ResourcePileAnimationController>()->Initialize(600, 600);
  }
  void PutFigures() {
    for (int i = 0; i < kVillagers; ++i)
      Put("chr_tl_gatherer_02_pre", {6 + 4 * i, 0, 32})->Get<VillagerNav>()->SetEnabled(false);
  }
  void RunFrame() {
    world.RunFrame();
    engine::Animated::AdvanceAll();
  }
};

void TownFrame(benchmark::State& state) {
  BusyTown town;
  if (state.range(0) != 0) {
    town.PutPeopleToWork();
  } else {
    town.PutFigures();
  }
  for (int i = 0; i < kMounts; ++i) town.Put("chr_tl_questSkyreaver_02_pre", {50 + 5 * i, 3, 20});
  // At the fixed step of 1/60 second this is five seconds, enough for villagers to get past their
  // first idle second.
  for (int i = 0; i < 300; ++i) town.RunFrame();
  for (auto _ : state) town.RunFrame();
}
BENCHMARK(TownFrame)->ArgName("atWork")->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond);

}  // namespace
