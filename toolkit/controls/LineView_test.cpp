/*
 * Checks scrolling, caret positions and secret text with a simple measure of 10 per byte.
 */
#include "toolkit/controls/LineView.h"

#include <gtest/gtest.h>

namespace toolkit {
namespace {

TEST(LineView, FollowsTheCaretAndFillsTheField) {
  const auto measure = [](std::string_view text) { return static_cast<float>(text.size()) * 10; };
  LineView view;
  const std::string line = "0123456789";
  const struct {
    std::string line;
    std::size_t caret;
    const char* seen;
    float at;  // position of the caret
  } steps[] = {
      {line, 10, "6789", 40}, {line, 7, "6789", 10},    {line, 5, "5678", 0},  {line, 0, "0123", 0},
      {line, 6, "2345", 40},  {"01234", 5, "1234", 40}, {"012", 3, "012", 30}, {"", 0, "", 0},
      {"012", 9, "012", 30},  {"", 9, "", 0},
  };
  // The steps share one view, so each depends on the scroll position left by the last: after
  // "6789", caret 7 changes nothing, but caret 5 scrolls to "5678".
  for (const auto& step : steps) {
    view.Update(step.line, /*isSecret=*/false, step.caret, 45, measure);
    EXPECT_EQ(view.VisibleText(), step.seen);
    EXPECT_EQ(view.DistanceOf(step.caret), step.at);
  }
  view.Update(line, /*isSecret=*/false, 10, 45, measure);
  EXPECT_EQ(view.ByteIndexAt(-5), 6u);
  EXPECT_EQ(view.ByteIndexAt(12), 7u);
  EXPECT_EQ(view.ByteIndexAt(99), 10u);
  EXPECT_EQ(view.DistanceOf(2), 0) << "a caret left of the view must stand at its edge";

  // The second letter has two bytes, so caret 4 is the end. Each dot has three bytes and measures
  // 30, so 60 lies after two letters, at byte 3.
  view.Update("née", /*isSecret=*/true, 4, 1000, measure);
  EXPECT_EQ(view.VisibleText(), "•••");
  EXPECT_EQ(view.ByteIndexAt(60), 3u);
}

}  // namespace
}  // namespace toolkit
