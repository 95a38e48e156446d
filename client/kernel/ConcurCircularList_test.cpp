/*
 * Checks the bounded queue between two threads, its wake-up on Bust, its pool of spare items, and
 * the averages over a sliding window of samples.
 */
#include "client/kernel/ConcurCircularList.h"

#include <gtest/gtest.h>

#include <cmath>
#include <thread>

#include "client/kernel/CircularAverageBuffer.h"

namespace WylCommon {
namespace {

// With room for only 2 of the 2000 items, both threads have to wait for each other whenever one
// gets ahead.
TEST(ConcurCircularList, HandsItemsOverInOrder) {
  ConcurCircularList<int> list(2, /*enablePool=*/false);
  constexpr int count = 2000;
  std::thread producer([&] {
    for (int i = 0; i < count; ++i) list.DepositItem(i);
  });
  for (int i = 0; i < count; ++i) ASSERT_EQ(list.WithdrawItem(), i);
  producer.join();
}

TEST(ConcurCircularList, BustingWakesAllWaitingThreads) {
  ConcurCircularList<int> full(1, /*enablePool=*/false), empty(1, /*enablePool=*/false);
  full.DepositItem(1);
  // Whether this thread is already waiting or only arrives after Bust, the result is the same.
  std::thread depositor([&] { EXPECT_FALSE(full.DepositItem(2)); });
  std::thread withdrawer([&] { EXPECT_EQ(empty.WithdrawItem(), std::nullopt); });
  full.Bust();
  empty.Bust();
  depositor.join();
  withdrawer.join();
  EXPECT_TRUE(full.IsBusted());
  full.Mend();
  // Bust does not empty the list, so the first item is still there after Mend.
  EXPECT_EQ(full.WithdrawItem(), 1);
}

TEST(ConcurCircularList, PoolHasOneItemMoreThanTheList) {
  ConcurCircularList<std::string> list(3, /*enablePool=*/true);
  // A capacity of 3 gives 4 pooled items, so the fifth request gets nothing.
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(list.AcquirePooledItem());
  EXPECT_FALSE(list.AcquirePooledItem());
  list.ReleasePooledItem("again");
  EXPECT_EQ(list.AcquirePooledItem(), "again");
  ConcurCircularList<int> without(3, /*enablePool=*/false);
  without.ReleasePooledItem(1);
  EXPECT_FALSE(without.AcquirePooledItem());
}

TEST(CircularAverageBuffer, AveragesTheLatestSamples) {
  CircularAverageBuffer buffer(3);
  EXPECT_TRUE(std::isnan(buffer.GetAverage()));
  EXPECT_EQ(buffer.GetStandardDeviation(5), 0);
  // The fourth sample pushes out the first. That leaves 2, 3, 4 with average 3, and distances to 5
  // of 3, 2, 1 with average 2.
  for (const float sample : {1.f, 2.f, 3.f, 4.f}) buffer.AddToAverage(sample);
  EXPECT_EQ(buffer.GetAverage(), 3);
  EXPECT_EQ(buffer.GetStandardDeviation(5), 2);
}

}  // namespace
}  // namespace WylCommon
