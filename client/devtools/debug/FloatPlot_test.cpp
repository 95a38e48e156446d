/*
 * Checks that a value above the initial maximum widens the range for exactly as long as the plot
 * still holds it.
 */
#include "client/devtools/debug/FloatPlot.h"

#include <gtest/gtest.h>

namespace {

TEST(FloatPlot, RangeGrowsUntilThePeakHasLeftThePlot) {
  FloatPlot plot(0, 10, {});
  plot.Push(25);
  for (int i = 1; i < 100; ++i) plot.Push(static_cast<float>(i % 11));
  EXPECT_EQ(plot.maxValue, 25);
  plot.Push(10);
  EXPECT_EQ(plot.maxValue, 10);
  EXPECT_EQ(plot.Values().size(), FloatPlot::MAX_SIZE);
  EXPECT_EQ(plot.Values().front(), 1);
}

}  // namespace
