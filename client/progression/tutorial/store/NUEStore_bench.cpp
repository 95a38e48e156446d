/*
 * Runs benchmarks in pairs: two drive the real NUEStore in a town built by TutorialTown, and each
 * has a baseline that does the least work to compare it with. The town is set up before the timed
 * loop, so login and mode change are not measured. Its rules come from Modules, whose triggers all
 * differ from the event that is timed.
 */
#include <benchmark/benchmark.h>

#include <unordered_map>

#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionActions.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/Dispatcher.h"

// What the tutorial costs while no module is running. A frame is compared with an idle listener; an event that starts
// no module, with a single lookup of its name.
namespace {

using ReactiveViewLayer::Dispatcher;

// With i % 40, kinds 0 to 29 get four of the 150 modules each and kinds 30 to 39 get three.
constexpr int kModules = 150, kTriggers = 40;

std::string TriggerOf(int module) { return fmt::format("SomethingOfKind{}", module % kTriggers); }

const std::string& Modules() {
  static const std::string text = [] {
    engine::Json modules = engine::Json::Table();
    for (int i = 0; i < kModules; ++i) {
      const std::string id = std::to_string(i);
      modules.Set(
          id, engine::Json::Table(
                  {{"id", id}, {"refId", id}, {"enabled", true}, {"triggers", engine::Json::List({TriggerOf(i)})}}));
    }
    return modules.ToText();
  }();
  return text;
}

// Uses the test fixture outside a test, so the constructor does the setup and the empty TestBody
// just makes the class concrete. The member modules is initialized before the constructor body and
// destroyed after the destructor body, so the rules are there from Login to RegionShutdown.
struct TutorialTown : PlayerTest {
  TutorialTown() {
    loginData.Set("nueData", Hux::JSON::Parse(R"({"enabled": true, "chosenFaction": true, "version": 2})"));
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    NUEStore::Instance().Startup();
    Dispatcher::Dispatch(RegionManagerInit());
    Dispatcher::Dispatch(SkyreaverRoostRegistered());
  }
  ~TutorialTown() override { Dispatcher::Dispatch(RegionShutdown()); }
  void TestBody() override {}

  const DataForTest modules{{"NUEModules.json", Modules()}};
};

void TutorialIdleFrame(benchmark::State& state) {
  const TutorialTown town;
  for (auto _ : state) NoxTimeManager::Instance().OnUpdate();
}
BENCHMARK(TutorialIdleFrame);

void TutorialIdleFrameBaseline(benchmark::State& state) {
  struct Listener {
    int frames = 0;
    void OnUpdate() { ++frames; }
  } listener;
  const Hux::Action<> onUpdate{&listener, &Listener::OnUpdate};
  for (auto _ : state) onUpdate();
  benchmark::DoNotOptimize(listener);
}
BENCHMARK(TutorialIdleFrameBaseline);

void HandleIgnoredGameAction(benchmark::State& state) {
  const TutorialTown town;
  for (auto _ : state) benchmark::DoNotOptimize(NUEStore::Instance().HandleGameAction("BuildingUpgradeStarted"));
}
BENCHMARK(HandleIgnoredGameAction);

void HandleIgnoredGameActionBaseline(benchmark::State& state) {
  std::vector<std::string> names;
  // Must be complete before the map takes its keys: those are views into these strings, and a
  // growing vector would move them.
  for (int i = 0; i < kTriggers; ++i) names.push_back(TriggerOf(i));
  std::unordered_map<std::string_view, int> numbers;
  for (const std::string& name : names) numbers.emplace(name, 1);
  std::string_view name = "BuildingUpgradeStarted";
  for (auto _ : state) {
    // Makes the compiler assume that name may have changed, so that each pass hashes it again.
    benchmark::DoNotOptimize(name);
    benchmark::DoNotOptimize(numbers.find(name));
  }
}
BENCHMARK(HandleIgnoredGameActionBaseline);

}  // namespace
