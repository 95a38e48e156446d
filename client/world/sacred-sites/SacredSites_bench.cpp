/*
 * Measures the cost of one frame of the sacred-site scene. `VisibleSacredSites` fills the
 * continent context with entities, hands the same entities to the `Sites` view through a static
 * list, renders the hierarchy once and warms it up before the timed loop. The argument switches
 * the fighting on or off, so the difference between the two results is what the armies and guns
 * add. A counter reports how many scene objects the timed frames added.
 */
#include <benchmark/benchmark.h>

#include "client/rules/data/DataForTest.h"
#include "client/startup/UiSetup.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/sacred-sites/ControlPointEntityView.h"
#include "client/world/sacred-sites/SacredSiteEntityView.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

// A frame with two sacred sites and their ten control points in view, two of which fire, compared with the same scene
// without armies at the sites. Projectiles are reused, so there are no new objects after ten bursts.
namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;
using WorldShared::EntityType;
using WorldShared::SacredSiteState;

constexpr int kSites = 2, kPointsPerSite = 5;

struct Sites : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override {
    auto root = GetComponentRoot();
    for (const auto& each : entities) {
      const SiteViewProperties properties{.entity = each};
      root->Add(each->type == EntityType::SacredSite ? Element<SacredSiteEntityView>(each->eid, properties)
                                                     : Element<ControlPointEntityView>(each->eid, properties));
    }
    return root;
  }
  // The view has no properties of its own, so the list is static and has to be filled before the
  // hierarchy is rendered.
  static inline std::vector<std::shared_ptr<WorldShared::EntityData>> entities;
};

void VisibleSacredSites(benchmark::State& state) {
  const bool isFoughtFor = state.range(0) != 0;
  const DataForTest rules{{"global_values.json", "{}"}};
  engine::World world;
  Hux::SetUpWindows();
  const engine::time::FixedStep step{1 / 30.0f};
  const auto context = ClientContinentForTest(32);
  // The list outlives a run, and the library may call this function several times, so entities of
  // an earlier run would otherwise be drawn again.
  Sites::entities.clear();
  const auto put = [&](EntityType type, std::string eid, HexPos pos, std::int64_t aid) {
    auto entity = EntityForTest(type, std::move(eid), pos, 0);
    entity->aid = aid;
    entity->ssState = SacredSiteState::Contested;
    context->caches().AddOrUpdate(entity);
    // Returns a copy of the pointer, which stays valid when the list grows.
    return Sites::entities.emplace_back(entity);
  };
  for (int i = 0; i < kSites; ++i) {
    const auto site = put(EntityType::SacredSite, fmt::format("site{}", i), {8 + 12 * i, 10}, 7);
    if (isFoughtFor) {
      site->groupData.emplace().participants.emplace_back("army", 3, 0, WorldShared::ParticipantState::Waiting);
    }
    for (int j = 0; j < kPointsPerSite; ++j) {  // the first point belongs to another alliance, so it fires at the site
      const auto controlPoint =
          put(EntityType::ControlPoint, site->eid + std::to_string(j), {5 + 12 * i + j, 14}, j == 0 ? 8 : 7);
      controlPoint->configId = site->eid;
      controlPoint->ssPos = site->pos;
    }
  }
  ViewContext::RenderHierarchy(ViewContext::Element<Sites>("Sites", {}, ViewContext::Flags::LoadPrefabSync),
                               SceneObject::Create("Map"), {{"continentContext", context}});
  // 1500 frames of 1/30 s are 50 simulated seconds.
  constexpr int kFramesOfTenBursts = 1500;
  world.RunFrames(kFramesOfTenBursts);
  const std::size_t before = world.AllObjects(engine::Inactive::Included).size();
  for (auto _ : state) world.RunFrame();
  // The total over all timed frames, not per frame. Both sizes become doubles first, since an
  // unsigned difference would wrap if objects went away.
  state.counters["newObjects"] =
      static_cast<double>(world.AllObjects(engine::Inactive::Included).size()) - static_cast<double>(before);
}
BENCHMARK(VisibleSacredSites)->ArgName("isFoughtFor")->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond);

}  // namespace
