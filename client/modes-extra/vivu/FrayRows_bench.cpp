/*
 * Times how long FrayRows takes to show sixty items, including the frame and the panel refresh
 * that follow. One variant keeps its FrayRows between iterations, and the other makes a new one
 * each time. Both use the same fill and template, so their results differ by the cost of creating
 * rows.
 */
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

void ShowLobbies(benchmark::State& state, bool areReused) {
  engine::World world;
  SceneObject* top = SceneObject::Create("List");
  top->Add<toolkit::Panel>();
  const engine::Ref<SceneObject> row = const_cast<SceneObject*>(
      engine::resources::LoadTemplate("UI/SharedComponents/FraySupportUI/FrayBrowseFrayListScrollItem"));
  const std::array<int, 60> lobbies{};
  // Counts on across updates, so a reused row never gets the text it already holds: the first row
  // gets 1, then 61.
  int updateCount = 0;
  const auto fill = [&](Row& one, int) {
    const std::string text = std::to_string(++updateCount);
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
  Vivu::FrayRows<Row> reusedRows(*top, row, {});
  // Creates the sixty rows before the timed loop starts.
  if (areReused) showRows(reusedRows);
  for (auto _ : state) {
    if (areReused) {
      showRows(reusedRows);
      continue;
    }
    Vivu::FrayRows<Row> newRows(*top, row, {});
    showRows(newRows);
    // Empties the list untimed, so each iteration starts without rows.
    state.PauseTiming();
    while (top->ChildCount() > 0) engine::DestroyNow(top->Child(0));
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(ShowLobbies, NewRows, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ShowLobbies, ReusedRows, true)->Unit(benchmark::kMicrosecond);

}  // namespace
