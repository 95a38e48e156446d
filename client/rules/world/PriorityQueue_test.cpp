/*
 * Tests the queue's ordering, removal and change detection, then the CommonUtils helpers that
 * pick, shuffle and make IDs. The random numbers come from a fixed seed, so a failure repeats.
 */
#include "client/rules/world/PriorityQueue.h"

#include <gtest/gtest.h>

#include <random>

#include "client/rules/world/CommonUtils.h"

namespace WorldShared {
namespace {

TEST(PriorityQueue, GivesTheGreatestFirst) {
  PriorityQueue<int> queue;
  std::mt19937 random(1);
  std::vector<int> sorted;
  for (int i = 0; i < 200; ++i) {
    sorted.push_back(static_cast<int>(random() % 100));
    queue.Enqueue(sorted.back());
  }
  // Both values lie outside the random range of 0 to 99, so removing them leaves exactly the
  // elements in `sorted`.
  queue.Enqueue(50'000);
  queue.Enqueue(-1);
  queue.Remove(50'000);
  queue.Remove(-1);
  std::ranges::sort(sorted, std::greater<>());
  for (const int item : sorted) ASSERT_EQ(queue.Dequeue(), item);
  int none = 1;
  EXPECT_FALSE(queue.TryPeek(none));
  EXPECT_THROW(queue.Dequeue(), std::logic_error);
}

TEST(PriorityQueue, ThrowsWhenChangedDuringIteration) {
  PriorityQueue<int> queue;
  queue.Enqueue(1);
  queue.Enqueue(2);
  auto iterator = queue.begin();
  EXPECT_EQ(*iterator, 2);
  queue.Enqueue(3);
  // The iterator was made at version 2 and the third Enqueue raised it to 3, so the increment
  // throws before it moves.
  EXPECT_THROW(++iterator, std::logic_error);
}

TEST(CommonUtils, PicksFirstOfEqualElements) {
  const std::vector<std::pair<char, int>> list = {{'a', 5}, {'b', 7}, {'c', 7}, {'d', 5}};
  const auto key = [](const auto& item) { return item.second; };
  EXPECT_EQ(CommonUtils::MaxBy(list, key)->first, 'b');
  EXPECT_EQ(CommonUtils::MinBy(list, key)->first, 'a');
  EXPECT_EQ(CommonUtils::MinBy(std::vector<int>(), [](int item) { return item; }), nullptr);

  std::vector<int> shuffled = {1, 2, 3, 4};
  // Swaps from the back explain the expected order: index 3 with 1, 2 with 1, then 1 with 0 give 1
  // 4 3 2, then 1 3 4 2, then 3 1 4 2.
  CommonUtils::Shuffle(shuffled, [](auto last) { return last / 2; });
  EXPECT_EQ(shuffled, (std::vector{3, 1, 4, 2}));
  EXPECT_EQ(CommonUtils::NewID().find_first_not_of("0123456789abcdef"), std::string::npos);
}

}  // namespace
}  // namespace WorldShared
