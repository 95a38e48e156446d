/*
 * Measures three ways to get the same forest: building it object by object, copying a loaded
 * template, and loading the template. Forest writes the JSON file and points the resource system
 * at its folder, so it is created before a template is loaded. Each pass hands its tree to End,
 * which destroys it while the clock is stopped.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/Resources.h"
#include "engine/platform/Directories.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/World.h"

// Compares a tree of 1000 objects from a template to the same tree built by code.
namespace engine {
namespace {

struct Tree : Component {
  float height = 1;
  std::string kind;
  Ref<SceneObject> root;
  static void describe(auto& type) { Fields<&Tree::height, &Tree::kind, &Tree::root>(type); }
};
REGISTER_CLASS(Tree, Component);

// One root, 10 branches and 10 * 99 = 990 leaves give 1001 objects. The file and the baseline loop
// share these counts, so the trees stay comparable.
constexpr int kBranches = 10, kLeaves = 99;

std::string ForestFile() {
  std::string leaves;
  for (int i = 0; i < kLeaves; ++i) {
    leaves += fmt::format(
        "{}\"Leaf{}\": {{\"pos\": [1, 2, 3], \"Tree\": {{\"height\": 2.5, \"kind\": \"an old oak tree\"}}}}",
        i ? "," : "", i);
  }
  std::string text;
  for (int i = 0; i < kBranches; ++i) {
    // In the format string a doubled brace stands for one brace, and the comma precedes each entry
    // but the first because JSON allows no trailing comma.
    text += fmt::format("{}\"Branch{}\": {{\"kids\": {{{}}}}}", i ? "," : "", i, leaves);
  }
  return "{\"kids\": {" + text + "}}";
}

struct Forest {
  Forest() {
    std::filesystem::create_directory(folder.Path() + "/templates");
    // The temporary stream closes at the end of this statement, so the file is complete before
    // Reload runs.
    std::ofstream(folder.Path() + "/templates/Forest.json") << ForestFile();
    directories::SetPackageData(folder.Path());
    resources::Reload();
  }
  TemporaryFolder folder;
  World world;
};

void End(benchmark::State& state, SceneObject* copy) {
  state.PauseTiming();
  DestroyNow(copy);
  World::Instance().CarryOutDestructions();
  state.ResumeTiming();
}

void CopyTemplateBaseline(benchmark::State& state) {
  World world;
  for (auto _ : state) {
    SceneObject* forest = SceneObject::Create("Forest");
    for (int i = 0; i < kBranches; ++i) {
      SceneObject* branch = SceneObject::Create("Branch" + std::to_string(i), forest);
      for (int j = 0; j < kLeaves; ++j) {
        SceneObject* leaf = SceneObject::Create("Leaf" + std::to_string(j), branch);
        leaf->SetLocalPosition({1, 2, 3});
        Tree* tree = leaf->Add<Tree>();
        tree->height = 2.5;
        tree->kind = "an old oak tree";
      }
    }
    End(state, forest);
  }
}
BENCHMARK(CopyTemplateBaseline);

void CopyTemplate(benchmark::State& state) {
  Forest forest;
  const SceneObject* source = resources::LoadTemplate("Forest");
  for (auto _ : state) End(state, source->Instantiate());
}
BENCHMARK(CopyTemplate);

// Here the loaded template itself is destroyed after each pass, not a copy of it.
void LoadTemplate(benchmark::State& state) {
  Forest forest;
  for (auto _ : state) End(state, resources::LoadTemplate("Forest"));
}
BENCHMARK(LoadTemplate);

}  // namespace
}  // namespace engine
