/*
 * Keeps five plots that are filled in two ways: OnUpdate pushes the frame time and the camera's
 * values, while the sector requester is given the other two plots for as long as the tool is open.
 * OnCreate has to build the plots before it can share them or OnUpdate can use them. Draw lists
 * them in the order of their creation.
 */
#include <fmt/format.h>

#include <memory>
#include <string>
#include <vector>

#include "client/devtools/debug/FloatPlot.h"
#include "client/devtools/OpenOrClose.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/SectorDataRequester.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/gui/DevMenu.h"
#include "engine/gui/DevTool.h"

using engine::DevGui;

namespace {

// Plots the frame time, the incoming map data and the camera over the map, each with its latest hundred values, along
// the right edge of the screen.
struct PlotTool : engine::DevTool {
  std::shared_ptr<FloatPlot> frameTime, sectorAge, bytesRead, distance, angle;
  struct Row {
    const char* name;
    std::shared_ptr<FloatPlot> plot;
  };
  std::vector<Row> rows;

  std::shared_ptr<FloatPlot> Add(const char* name, float maximum) {
    constexpr float kWidth = 260, kHeight = 70, kGap = 30;
    const float top = static_cast<float>(engine::screen::Height()) - 150;
    const float left = static_cast<float>(engine::screen::Width()) - kWidth - 16;
    // Each plot lies 100 pixels from the one before: on a screen 1080 pixels high, the first gets
    // y = 830 and the second 730. The position must be computed before the new row is added,
    // because rows.size() counts the earlier plots.
    const float bottom = top - static_cast<float>(rows.size() + 1) * (kHeight + kGap);
    auto plot = std::make_shared<FloatPlot>(0, maximum, engine::Rect{left, bottom, kWidth, kHeight});
    plot->backgroundColor = {0.1f, 0.15f, 0.2f, 0.8f};
    rows.push_back({name, plot});
    return plot;
  }
  void OnCreate() override {
    Owner().Add<FloatPlotter>();
    frameTime = Add("Frame, ms", 34);
    sectorAge = Add("Age of sectors, s", 2);
    bytesRead = Add("Pushed, bytes/s", 1000);
    distance = Add("Map: distance", 500);
    angle = Add("Map: angle", 90);
    // Without a requester, these two plots stay empty and Draw shows them as 0.
    if (auto* sectors = SectorDataRequester::GetInstance()) {
      sectors->SectorAgePlot = sectorAge;
      sectors->BytesReadPlot = bytesRead;
    }
  }
  void OnDestroy() override {
    // The requester can outlive this tool, and would otherwise hold on to plots that are no longer
    // shown.
    if (auto* sectors = SectorDataRequester::GetInstance()) sectors->SectorAgePlot = sectors->BytesReadPlot = nullptr;
  }
  void OnUpdate() override {
    // Converts seconds to milliseconds: 0.016 s becomes 16, about half of the plot's maximum of
    // 34.
    frameTime->Push(engine::time::UnscaledFrameTime() * 1000);
    const auto* camera = WorldCameraStore::Instance().CameraDirector();
    // While there is no director, the two map plots get no new values, but the frame time goes on.
    if (!camera) return;
    distance->Push(camera->CurrentDistance());
    angle->Push(camera->GetCurrentAngle());
  }
  void Draw() override {
    const DevGui::Panel panel("Plots, from above", {static_cast<float>(engine::screen::Width()) - 560, 600});
    for (const auto& [name, plot] : rows) {
      // back() must not be called on an empty list, as before the first push.
      const float last = plot->Values().empty() ? 0 : plot->Values().back();
      DevGui::Text(fmt::format("{}: {:.1f} of {:.0f}", name, last, plot->maxValue));
    }
  }
};
const engine::DevMenu plots("Show/Plots", OpenOrClose<PlotTool>);

}  // namespace
