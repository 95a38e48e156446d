/*
 * Checks which calls a dispatch runs, drops or leaves for the next one, including calls that
 * defer, throw or destroy the queue's owner.
 */
#include "client/core/runtime/Deferred.h"

#include <gtest/gtest.h>

#include <thread>

namespace Hux {
namespace {

TEST(Deferred, DispatchRunsOnlyCallsThatWereQueuedBefore) {
  Deferred deferred(4);
  std::vector<int> ran;
  const auto run = [&](int number) { ran.push_back(number); };
  deferred.Dispatch();
  std::thread([&] {
    // Six calls exceed the capacity of 4, which is only a starting size.
    for (int i = 0; i < 6; ++i) deferred.Defer(run, i);
  }).join();
  // Defers 7 while a dispatch is running, so 7 has to wait for the next one.
  deferred.Defer([&] { deferred.Defer(run, 7); });
  deferred.Dispatch();
  EXPECT_EQ(ran, (std::vector{0, 1, 2, 3, 4, 5}));
  deferred.Dispatch();
  EXPECT_EQ(ran.back(), 7);
  deferred.Defer(run, 8);
  deferred.Dispose();
  deferred.Dispatch();
  EXPECT_EQ(ran.back(), 7);
}

TEST(Deferred, LosesTheRestOfABatchThatThrows) {
  auto deferred = std::make_unique<Deferred>(4);
  int ran = 0;
  deferred->Defer([&] { ++ran; });
  deferred->Defer([] { throw std::runtime_error("the call failed"); });
  deferred->Defer([&] { ++ran; });
  EXPECT_THROW(deferred->Dispatch(), std::runtime_error);
  deferred->Defer([&] { deferred.reset(); });  // a call may destroy the owner
  // Still runs, since Dispatch holds its own reference to the queue. The first batch added 1
  // before it threw, so the sum is 11.
  deferred->Defer([&] { ran += 10; });
  deferred->Dispatch();
  EXPECT_EQ(ran, 11);
}

}  // namespace
}  // namespace Hux
