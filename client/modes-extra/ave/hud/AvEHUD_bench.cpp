/*
 * Logs in a test player, puts a run with a full grid of islands into the store, and times repeated
 * renders of one view into the same parent object. The view is a template parameter, so the HUD
 * and the plain tree of groups go through the same setup, warm-up and timed loop. The HUD is
 * handed no run through its parameters, so the run must be dispatched before the first render.
 */
#include <benchmark/benchmark.h>

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/hud/AvEHUD.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/Dispatcher.h"

// Measures how long the HUD of 60 islands takes to render again, as it does after every camera change, compared with
// the same number of empty overlays.
namespace {

using engine::SceneObject;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;

// The product sets the number of islands in both trees, so the two measurements stay comparable
// when it changes.
constexpr int kColumns = 10, kRows = 6;

// Created as a local variable, not by GoogleTest, so SetUp is not called and the constructor does
// the login. The data member is initialized before the constructor's body runs, so the config is
// in place by then.
struct Stage : PlayerTest {
  Stage() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<CombatManager>);
    config.GameComponents.push_back(Hux::Zentro::CreateManager<AvEManager>);
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
  }
  // GoogleTest declares this pure virtual; without an override Stage could not be instantiated.
  void TestBody() override {}

  const DataForTest data{
      {"Unlocks.json",
       R"({"AvETehlani": {"id": "AvETehlani", "RequiredBuildingType": ["Hall"], "RequiredBuildingLevel": [0]}})"},
      {"ave.json", R"({"aveTypes": {"default": {"difficultyLevels": [{"aveId": "easy"}]}}})"},
      {"global_values.json", "{}"}};
};

// The baseline: six groups per island, 360 in all, with no game data behind them.
struct EmptyElements : ReactiveViewLayer::View<> {
  struct Island : ReactiveViewLayer::View<> {
    ReactiveViewLayer::ElementPtr Render() override {
      auto root = GetComponentRoot();
      auto overlay = root->Add(Group("Overlay"));
      auto power = overlay->Add(Group("Power"));
      power->Add(Group("Icon"));
      power->Add(Group("Label"));
      overlay->Add(Group("HealthBar"));
      overlay->Add(Group("Background"));
      return root;
    }
  };
  ReactiveViewLayer::ElementPtr Render() override {
    auto root = GetComponentRoot();
    for (int i = 0; i < kColumns * kRows; ++i) root->Add(Element<Island>(std::to_string(i)));
    return root;
  }
};

template <class View>
void Rerender(benchmark::State& state) {
  Stage stage;
  auto* camera = SceneObject::Create("Camera")->Add<engine::Camera>();
  const ViewContext::Parameters parameters{{"worldCamera", engine::Ref(camera)}, {"uiCamera", engine::Ref(camera)}};
  const auto instance = std::make_shared<AvE::InstanceData>();
  instance->_id = "boat";
  instance->aveConfigId = "easy";
  instance->mapWidth = instance->mapHeight = 12;
  instance->endTS = Hux::Time::Now() + 100'000;
  // Positions count from 1: island 23 gets column 23 % 10 + 1 = 4 and row 23 / 10 + 1 = 3. The
  // largest, 10 and 6, stay below the map size of 12.
  for (int i = 0; i < kColumns * kRows; ++i) {
    instance->nodes.push_back({.type = AvE::NodeType::Combat,
                               .tier = 1,
                               .nodeId = i,
                               .pos = {i % kColumns + 1, i / kColumns + 1},
                               .status = AvE::NodeStatus::Actionable,
                               .npcData = std::vector<AvE::NPCData>(1)});
  }
  instance->OnRead();
  Dispatcher::Dispatch(AvE::SetInstanceData{instance});
  SceneObject* parent = SceneObject::Create("HUD");
  const auto render = [&] {
    ViewContext::RenderHierarchy(ViewContext::Element<View>("View", {}, ViewContext::Flags::LoadPrefabSync), parent,
                                 parameters);
  };
  // Warm-up: the first render has to create the objects, which must not count towards the measured
  // time.
  for (int i = 0; i < 3; ++i) render(), engine::World::Instance().RunFrame();
  for (auto _ : state) render();
  Dispatcher::Dispatch(AvE::SetInstanceData());
}
BENCHMARK(Rerender<AvEHUD>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Rerender<EmptyElements>)->Unit(benchmark::kMicrosecond);

}  // namespace
