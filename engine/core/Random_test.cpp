/*
 * Checks that noise stays within its range, nears both ends and changes gradually, and that a
 * fraction of the total weight picks the matching item.
 */
#include "engine/core/Random.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/PickWeighted.h"

namespace engine {
namespace {

TEST(Random, NoiseIsSmoothAndFillsItsRange) {
  float lowest = 1, highest = 0, steepest = 0;
  for (float x = -40; x < 40; x += 0.0625f) {
    const float here = random::Noise(x, x * 0.7f);
    lowest = std::min(lowest, here);
    highest = std::max(highest, here);
    steepest = std::max(steepest, std::abs(here - random::Noise(x + 0.0625f, x * 0.7f)));
  }
  EXPECT_GE(lowest, 0);
  EXPECT_LT(lowest, 0.25f);
  EXPECT_LE(highest, 1);
  EXPECT_GT(highest, 0.75f);
  EXPECT_LT(steepest, 0.15f);
  EXPECT_EQ(random::Noise(-3, 8), 0.5f);
}

TEST(Random, ItemsArePickedInProportionToTheirWeight) {
  struct Item {
    int weight;
  };
  const std::vector<Item> items{{1}, {0}, {3}};
  // The weights add up to 4, so 0.25 is exactly the end of the first item's share and still picks
  // it; 0.26 passes over the item of weight 0.
  EXPECT_EQ(PickWeighted(items, 0.25f, &Item::weight), &items[0]);
  EXPECT_EQ(PickWeighted(items, 0.26f, &Item::weight), &items[2]);
  EXPECT_EQ(PickWeighted(items, 1, &Item::weight), &items[2]);
  EXPECT_EQ(PickWeighted(std::vector<Item>(), 0.5f, &Item::weight), nullptr);
}

}  // namespace
}  // namespace engine
