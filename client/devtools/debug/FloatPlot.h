#pragma once

#include <cstddef>
#include <deque>
#include <set>

#include "engine/core/Math.h"
#include "engine/gui/DevTool.h"

class FloatPlot;

// Draws all plots on top of the game, for developers. There is at most one plotter.
class FloatPlotter : public engine::DevTool {
 public:
  static inline engine::Ref<FloatPlotter> e;

  void InsertPlot(const FloatPlot& plot) { plotSet.insert(&plot); }
  void RemovePlot(const FloatPlot& plot) { plotSet.erase(&plot); }

 protected:
  void OnCreate() override { e = this; }

 private:
  void Draw() override;
  static void Plot(const FloatPlot& plot);

  std::set<const FloatPlot*> plotSet;
};

// The latest values of a series. If there is a plotter when the plot is created, it shows the plot until the plot is
// destroyed.
class FloatPlot {
 public:
  static constexpr std::size_t MAX_SIZE = 100;

  engine::Rect rect;         // in pixels, from the lower left corner of the screen
  float minValue, maxValue;  // a peak raises `maxValue` until it has left the plot
  engine::Color color{1, 1, 1, 1}, backgroundColor{0, 0, 0, 0};

  FloatPlot(float minValue, float maxValue, const engine::Rect& rect);
  ~FloatPlot();
  FloatPlot(const FloatPlot&) = delete;
  FloatPlot& operator=(const FloatPlot&) = delete;

  void Push(float value);
  const std::deque<float>& Values() const { return valueQueue; }  // the oldest first

 private:
  float initialMaxValue;
  int maxValueResetCounter = 0;  // number of values since the last peak
  std::deque<float> valueQueue;
};
