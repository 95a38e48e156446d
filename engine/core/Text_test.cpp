/*
 * Checks which pieces Split finds around empty parts and separators at the end, and where
 * ReplaceAll goes on searching.
 */
#include "engine/core/Text.h"

#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {
namespace {

TEST(Text, SplitsListsAtTheSeparator) {
  const std::pair<std::string_view, std::vector<std::string_view>> kCases[] = {
      {"", {}}, {"a", {"a"}}, {"a,bc", {"a", "bc"}}, {"a,,b", {"a", "", "b"}}, {",", {""}}, {"a,", {"a"}}};
  for (const auto& [text, pieces] : kCases) {
    std::vector<std::string_view> found;
    for (std::string_view piece : Split(text, ',')) found.push_back(piece);
    EXPECT_EQ(found, pieces) << text;
  }
}

TEST(Text, ReplacementsAreNotReplacedAgain) {
  std::string text = "abba";
  // The replacement contains the text that is searched for, so searching it again would not come
  // to an end.
  ReplaceAll(text, "b", "[b]");
  EXPECT_EQ(text, "a[b][b]a");
}

}  // namespace
}  // namespace engine
