/*
 * Times two loops that each run one input frame and build one GUI frame per pass: the first goes
 * through DevGui, the second calls Dear ImGui itself. Both register the same entries and use the
 * same screen size and plot points, so the gap between them is what DevGui adds.
 */
#include <benchmark/benchmark.h>
#include <imgui/imgui.h>

#include <array>

#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"

// Measures a frame with the open menu and a plot. It should take at most 1.5 times as long as the same buttons and
// lines drawn by Dear ImGui alone.
namespace engine {
namespace {

// The static array registers the entries once, although both benchmarks call this. Entry 13
// becomes "Folder 2/Entry 13", since 13 / 6 is 2.
const std::array<DevMenu, 30>& Entries() {
  static const auto entries = []<std::size_t... i>(std::index_sequence<i...>) {
    return std::array{DevMenu("Folder " + std::to_string(i / 6) + "/Entry " + std::to_string(i), [] {})...};
  }
  (std::make_index_sequence<30>());
  return entries;
}

struct Plot {
  std::array<Vector2, 100> points;
  Plot() {
    for (std::size_t i = 0; i < points.size(); ++i) points[i] = {i * 3, i % 17};
  }
  void Draw() { DevGui::DrawPolyline(points, {}); }
};

void DrawOpenMenu(benchmark::State& state) {
  Entries();
  screen::SetSize(1334, 750);
  DevGui gui;
  Plot plot;
  DevGui::OnDraw += {&plot, &Plot::Draw};
  // One press is enough: later frames see F1 as held, not as newly down, so the menu is not
  // toggled again.
  input::Post({input::Event::Kind::KeyDown, static_cast<int>(Key::F1)});
  for (auto _ : state) {
    input::BeginFrame();
    gui.CaptureInput();
    gui.Draw();
  }
  // OnDraw is static and would keep pointing to the local plot.
  DevGui::OnDraw -= {&plot, &Plot::Draw};
  input::Reset();
}
BENCHMARK(DrawOpenMenu)->Unit(benchmark::kMicrosecond);

void DrawOpenMenuBaseline(benchmark::State& state) {
  Entries();
  screen::SetSize(1334, 750);
  DevGui gui;
  Plot plot;
  for (auto _ : state) {
    input::BeginFrame();
    gui.CaptureInput();
    ImGui::Begin("Developers", nullptr, ImGuiWindowFlags_AlwaysAutoResize);
    std::string_view folder;
    for (const auto& [path, open] : DevMenu::All()) {
      // "Folder 2/Entry 13" gives 9: the heading is "Folder 2/" and the label "Entry 13".
      const std::size_t slash = path.rfind('/') + 1;  // 0: it has no folder
      const std::string_view toolFolder = std::string_view(path).substr(0, slash);
      if (SetIfChanged(folder, toolFolder))
        ImGui::TextUnformatted(toolFolder.data(), toolFolder.data() + toolFolder.size());
      ImGui::Button(path.c_str() + slash);
    }
    ImGui::End();
    // Dear ImGui counts y downwards from the top, so 16 becomes 734.
    for (const Vector2 point : plot.points) ImGui::GetBackgroundDrawList()->PathLineTo({point.x, 750 - point.y});
    ImGui::GetBackgroundDrawList()->PathStroke(~0u, ImDrawFlags_None, 1.5f);
    ImGui::Render();
  }
  input::Reset();
}
BENCHMARK(DrawOpenMenuBaseline)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
