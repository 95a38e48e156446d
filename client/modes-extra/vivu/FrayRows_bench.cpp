#include <benchmark/benchmark.h>

#include <array>
#include <string>

#include "client/modes-extra/vivu/FrayBrowsePopup.h"
#include "engine/assets/Resources.h"
#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"

// Updates a list of sixty lobbies, with new rows or with existing ones.
namespace {

using engine::SceneObject;
using Row = Vivu::FrayBrowseFrayListScrollItem;

void ShowLobbies(benchmark::State& state, bool areThere) {
  engine::World world;
  SceneObject* top = SceneObject::Create("List");
  top->Add<toolkit::Panel>();
  const engine::Ref<SceneObject> row = const_cast<SceneObject*>(
      engine::resources::LoadTemplate("UI/SharedComponents/FraySupportUI/FrayBrowseFrayListScrollItem"));
  const std::array<int, 60> lobbies{};
  int news = 0;
  const auto fill = [&](Row& one, int) {
    const std::string text = std::to_string(++news);
    for (const auto& label : {one.LabelSponsorName, one.LabelDateCreated, one.LabelFrayID, one.LabelStatus,
                              one.LabelMap, one.LabelPartyFill}) {
      label->SetText(text);
    }
    return text;
  };
  const auto showRows = [&](Vivu::FrayRows<Row>& rows) {
    rows.Show(lobbies, fill);
    world.RunFrame();
    toolkit::Panel::RefreshAll();
  };
  Vivu::FrayRows<Row> kept(*top, row, {});
  if (areThere) showRows(kept);
  for (auto _ : state) {
    if (areThere) {
      showRows(kept);
      continue;
    }
    Vivu::FrayRows<Row> made(*top, row, {});
    showRows(made);
    state.PauseTiming();
    while (top->ChildCount() > 0) engine::DestroyNow(top->Child(0));
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(ShowLobbies, NewRows, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ShowLobbies, ReusedRows, true)->Unit(benchmark::kMicrosecond);

}  // namespace
