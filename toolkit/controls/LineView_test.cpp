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
  for (const auto& step : steps) {
    view.Look(step.line, false, step.caret, 45, measure);
    EXPECT_EQ(view.Seen(), step.seen);
    EXPECT_EQ(view.At(step.caret), step.at);
  }
  view.Look(line, false, 10, 45, measure);
  EXPECT_EQ(view.PlaceAt(-5), 6u);
  EXPECT_EQ(view.PlaceAt(12), 7u);
  EXPECT_EQ(view.PlaceAt(99), 10u);
  EXPECT_EQ(view.At(2), 0) << "a caret left of the view must stand at its edge";

  view.Look("née", true, 4, 1000, measure);
  EXPECT_EQ(view.Seen(), "•••");
  EXPECT_EQ(view.PlaceAt(60), 3u);
}

}  // namespace
}  // namespace toolkit
