/*
 * Times the bobbing of islands twice with Google Benchmark: through rendered AvENodeView elements,
 * and by hand on bare scene objects. BobIslands fills the static `Islands::instance`, renders the
 * map once, and then times only the OnUpdate notification of NoxTimeManager. BobIslandsBaseline
 * applies the bob formulas directly, so the gap between the two results shows what the views add.
 */
#include <benchmark/benchmark.h>

#include "client/fx/VFXBobController.h"
#include "client/modes-extra/ave/map/AvENodeView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/world/HexUtils.h"
#include "client/session/NoxTimeManager.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

// Measures a frame in which 60 islands bob, each with vines to three neighbors, compared with the same motion applied
// to plain objects.
namespace {

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::ViewContext;

constexpr int kColumns = 10, kRows = 6;

struct Islands : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override {
    auto root = GetComponentRoot();
    for (const AvE::NodeData& node : instance->nodes) {
      // The node pointer shares ownership of the whole instance, so the instance stays alive as
      // long as a view holds one of its nodes. The position serves as the element's key and has to
      // be unique.
      root->Add(Element<AvENodeView>(node.pos.ToString(),
                                     {.instanceData = instance, .node = {instance, &node}, .isVisible = true}));
    }
    return root;
  }
  // Static because the view is created without properties; it must be set before the view is
  // rendered.
  static inline std::shared_ptr<AvE::InstanceData> instance;
};

void BobIslands(benchmark::State& state) {
  const DataForTest data{
      {"AvENodeTypes.json", R"({"Combat": {"id": "Combat", "islandPrefabs": [["env_ave_island_1_01_pre"]]}})"}};
  engine::World world;
  Islands::instance = std::make_shared<AvE::InstanceData>();
  for (int i = 0; i < kColumns * kRows; ++i) {
    // Ids run row by row: island 23 is at column 3, row 2. The mask 63 sets all six direction
    // bits; since two connected islands share a vine, an inner island draws three of its six.
    Islands::instance->nodes.push_back({.type = AvE::NodeType::Combat,
                                        .tier = 1,
                                        .nodeId = i,
                                        .pos = {i % kColumns, i / kColumns},
                                        .status = AvE::NodeStatus::Actionable,
                                        .adjMask = 63});
  }
  // Prefabs load synchronously, so that no loading is left to fall into the timed loop.
  ViewContext::RenderHierarchy(ViewContext::Element<Islands>("Islands", {}, ViewContext::Flags::LoadPrefabSync),
                               SceneObject::Create("Map"));
  for (auto _ : state) engine::NotifyAll("NoxTimeManager.OnUpdate", NoxTimeManager::Instance().OnUpdate);
}
BENCHMARK(BobIslands)->Unit(benchmark::kMicrosecond);

void BobIslandsBaseline(benchmark::State& state) {
  engine::World world;
  struct Island {
    SceneObject* object;
    std::vector<SceneObject*> vines;
  };
  std::vector<Island> islands;
  for (int i = 0; i < kColumns * kRows; ++i) {
    Island island{SceneObject::Create("Island"), {}};
    for (int k = 0; k < 3; ++k) island.vines.push_back(SceneObject::Create("Vine", island.object));
    islands.push_back(island);
  }
  const AvEUIConfig& config = AvEUIConfig::Instance();
  for (auto _ : state) {
    // Starts over in each iteration, so the islands use the same phases, 1 to 60, every time.
    // Vines reuse the phase of their island.
    float offset = 0;
    for (const Island& island : islands) {
      const auto bob = VFXBobController::CalcOffsetAndRotation(config.IslandBobPeriod, config.IslandBobMagnitude,
                                                               config.IslandBobRotationMultiplier, ++offset);
      island.object->SetPosition(bob.offset);
      island.object->SetLocalRotation(bob.rotation);
      for (SceneObject* vine : island.vines) {
        // Adding the bob to a fixed vector makes each vine's length and rotation depend on the
        // moment, so they must be computed anew.
        const Vector3 direction =
            Vector3(80, 0, 9) + VFXBobController::CalcOffset(config.IslandBobPeriod, config.IslandBobMagnitude, offset);
        vine->SetLocalScale({1, 1, glm::length(direction)});
        vine->SetLocalPosition(bob.offset);
        vine->SetLocalRotation(engine::LookRotation(direction));
      }
    }
  }
}
BENCHMARK(BobIslandsBaseline)->Unit(benchmark::kMicrosecond);

}  // namespace
