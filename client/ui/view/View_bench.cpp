/*
 * Builds the tree once before the timed loop, so that the loop measures repeated renders; a step
 * of 0 repeats the same description, a step of 1 changes it in each.
 */
#include <benchmark/benchmark.h>

#include "client/ui/view/ViewRoot.h"
#include "engine/scene/World.h"

// Measures rendering 500 labels again, with no change and with one changed text.
namespace ReactiveViewLayer {
namespace {

struct ListProps : GameObjectProperties {
  int changed = 0;
};
struct List : View<ListProps> {
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    for (int i = 0; i < 500; ++i) {
      // Row 250 shows `changed`; the other 499 rows show their own index, which stays the same.
      const int value = i == 250 ? props->changed : i;
      root->Add(Group(std::to_string(i), GOP().SetLocalPosition({0, i * 20, 0}).SetLabelText(std::to_string(value))));
    }
    return root;
  }
};

void Render(benchmark::State& state, int step) {
  engine::World world;
  SceneObject* parent = SceneObject::Create("Parent");
  int changed = 0;
  const auto render = [&] {
    ViewContext::RenderHierarchy(ViewContext::Element<List>("List", {.changed = changed += step}), parent);
  };
  render();
  // Labels can be added only now that the first render has made the objects.
  for (const auto& child : parent->Find("List")->Children()) child->Add<toolkit::Label>();
  for (auto _ : state) render();
}
void RenderUnchanged(benchmark::State& state) { Render(state, 0); }
void RenderOneChanged(benchmark::State& state) { Render(state, 1); }
BENCHMARK(RenderUnchanged)->Unit(benchmark::kMicrosecond);
BENCHMARK(RenderOneChanged)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace ReactiveViewLayer
