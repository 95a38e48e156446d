/*
 * Keeps the latest values of a series and draws them as a line inside a box. A plot registers its
 * own address with the plotter when it is constructed and withdraws it when destroyed, so it must
 * stay at one address.
 */
#include "client/devtools/debug/FloatPlot.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/gui/DevGui.h"

using engine::Color;
using engine::DevGui;
using engine::Rect;
using engine::Vector2;

FloatPlot::FloatPlot(float minValue, float maxValue, const Rect& rect)
    : rect(rect), minValue(minValue), maxValue(maxValue), initialMaxValue(maxValue) {
  if (FloatPlotter::e) FloatPlotter::e->InsertPlot(*this);
}

FloatPlot::~FloatPlot() {
  if (FloatPlotter::e) FloatPlotter::e->RemovePlot(*this);
}

void FloatPlot::Push(float value) {
  valueQueue.push_back(value);
  if (value > initialMaxValue) {
    maxValueResetCounter = 0;
    maxValue = std::max(maxValue, value);
  } else {
    ++maxValueResetCounter;
  }
  // After 100 values in a row at or below the initial maximum, the last higher one is the value
  // dropped below. With an initial maximum of 10, a 25 followed by 99 small values keeps 25; the
  // next small value restores 10.
  if (maxValue > initialMaxValue && maxValueResetCounter >= static_cast<int>(MAX_SIZE)) {
    maxValue = initialMaxValue;
    maxValueResetCounter = 0;
  }
  if (valueQueue.size() > MAX_SIZE) valueQueue.pop_front();
}

// ---- Rendering

void FloatPlotter::Draw() {
  for (const FloatPlot* plot : plotSet) Plot(*plot);
}

void FloatPlotter::Plot(const FloatPlot& plot) {
  const auto& [x, y, width, height] = plot.rect;
  const float right = x + width, top = y + height;
  if (plot.backgroundColor.a > 0) {
    DevGui::FillRect(plot.rect, plot.backgroundColor);
    for (const auto& [fraction, alpha] : {std::pair(0.5f, 0.7f), {0.25f, 0.4f}, {0.75f, 0.4f}}) {
      const float level = y + fraction * height;
      DevGui::DrawPolyline(std::array{Vector2(x, level), Vector2(right, level)}, {0, 0, 0, alpha});
    }
  }
  DevGui::DrawPolyline(
      std::array{Vector2(x, y), Vector2(x, top), Vector2(right, top), Vector2(right, y), Vector2(x, y)}, {0, 0, 0, 1});
  static std::vector<Vector2> points;  // static to reuse its memory; main thread only
  points.clear();
  // The lower bound avoids a division by zero when both limits are equal.
  const float range = std::max(plot.maxValue - plot.minValue, 1e-6f);
  for (const float value : plot.Values()) {
    // The number of points so far is the index of this value, so the line grows from the left:
    // index 50 lies at half the width.
    const float along = static_cast<float>(points.size()) / static_cast<float>(FloatPlot::MAX_SIZE);
    points.emplace_back(x + width * along, y + height * engine::Clamp01((value - plot.minValue) / range));
  }
  DevGui::DrawPolyline(points, plot.color);
}
