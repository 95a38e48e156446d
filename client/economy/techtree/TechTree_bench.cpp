/*
 * Times two ways of showing the same small change in a large tree: a refresh of the existing nodes
 * and a new build of the whole view. Both benchmarks share a fixture that starts a headless
 * engine, sets up the hub and the windows, and puts a generated tree straight into the SDK's
 * database. Each iteration flips one node and then makes the one call that differs, so the gap
 * between the two results comes from that call.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/economy/techtree/TechTreeUI.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/SkillTreesManager.h"
#include "client/startup/UiSetup.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowManager.h"
#include "engine/app/Driver.h"

// The cost of refreshing a tree of sixty nodes after a change to one of them, compared with rebuilding the whole tree.
namespace {

using engine::Json;
using Hux::Zentro::SkillTreesManager;

// 12 columns of 5 rows make the 60 nodes.
constexpr int kColumns = 12, kRows = 5;

struct LoreTree {
  LoreTree() {
    Hux::Zentro::Config config;
    // The tree is added by hand below, so no server has to answer for the benchmark to run.
    config.ApiEndpoint = "http://127.0.0.1:1";
    config.SkillTreesConfig.Enabled = true;
    config.GameComponents = {Hux::Zentro::CreateManager<NoxSkillTreeManager>};
    Hux::Zentro::Hub::Create(config);
    Hux::SetUpWindows();
    Hux::SetUpTexts(Hux::Language::English);
    // The tree must be in the database before SetTreeId asks for it by its id.
    SkillTreesManager::Instance()->db.AddSkillTrees(MakeTree());
    const auto prefab = BundleManager::Load("UI/SharedComponents/TechTree/TechTreeUI");
    ui = Hux::Util::AddChild(Hux::WindowManager::Instance()->GetUiRoot(), prefab)->Get<TechTreeUI>();
    ui->SetTreeId("tree");
    // These frames run before the timed loops, so the first display is not part of the result.
    game.RunFrames(2);
  }
  static std::string NameOf(int column, int row) { return fmt::format("node{}_{}", column, row); }
  static Json MakeTree() {  // each node needs the one on its left
    Json nodes = Json::List();
    Json ids = Json::List();
    Json grid = Json::List();
    for (int column = 0; column < kColumns; ++column) {
      grid.Append(Json::List());
      for (int row = 0; row < kRows; ++row) {
        const std::string id = NameOf(column, row);
        Json level = Json::Table({{"id", id}, {"level", 1}});
        // The first column has no requirement, which gives five separate chains: node3_2 needs
        // node2_2, and node0_2 needs nothing.
        if (column > 0) {
          level.Set("reqNodes", Json::List({Json::Table({{"id", NameOf(column - 1, row)}, {"level", 1}})}));
        }
        nodes.Append(Json::Table({{"id", id}, {"icon", "icn_wood_01"}, {"levels", Json::List({level})}}));
        ids.Append(id);
        // The temporary has to refer to the same list as grid[column], or the new cell would be
        // lost with it.
        Json(grid[column]).Append(Json::Table({{"node", id}}));
      }
    }
    const Json dimensions = Json::Table({{"x", kColumns}, {"y", kRows}});
    const Json layout = Json::Table({{"gridDimensions", dimensions}, {"grid", grid}});
    const Json tree = Json::Table({{"id", "tree"}, {"nodes", ids}, {"layoutData", layout}});
    return Json::Table({{"nodes", nodes}, {"trees", Json::List({tree})}});
  }
  // Flips the node instead of setting it, so each iteration brings a real change. The node is also
  // the requirement of node1_0, whose state can change with it.
  void Learn() {
    isLearned = !isLearned;
    SkillTreesManager::Instance()->db.SetNodeLevelActive(NameOf(0, 0), 1, isLearned);
  }

  // Members are built before the constructor's body runs, so the engine is up before the hub and
  // the windows need it.
  engine::Headless game;
  TechTreeUI* ui = nullptr;
  bool isLearned = false;
};

void RefreshLoreTree(benchmark::State& state) {
  LoreTree tree;
  for (auto _ : state) {
    tree.Learn();
    tree.ui->RefreshAll();
  }
}

void RedrawLoreTree(benchmark::State& state) {
  LoreTree tree;
  for (auto _ : state) {
    tree.Learn();
    // Passes the id that is already shown, so this measures a rebuild only as long as SetTreeId
    // does not skip an unchanged id.
    tree.ui->SetTreeId("tree");
  }
}

BENCHMARK(RefreshLoreTree)->Unit(benchmark::kMicrosecond);
BENCHMARK(RedrawLoreTree)->Unit(benchmark::kMicrosecond);

}  // namespace
