/*
 * Runs the timer against a game clock that moves by 1 per frame, with ticks sent by hand.
 * Callbacks append to `calls`, so each expected string shows what ran in one tick, and in which
 * order.
 */
#include "client/ui/view/CallbackTimer.h"

#include <gtest/gtest.h>

#include <optional>

#include "client/session/NoxTimeManager.h"
#include "engine/core/Time.h"

namespace ReactiveViewLayer {
namespace {

struct CallbackTimerTest : testing::Test {
  // The time manager outlives each test, so listeners left by an earlier one are removed.
  CallbackTimerTest() { NoxTimeManager::Instance().OnHuxTick = nullptr; }

  Hux::Action<> Note(std::string what) {
    return [this, what] { calls += what; };
  }
  std::string Tick() {
    engine::time::BeginFrame();
    calls.clear();
    if (const auto& ticks = NoxTimeManager::Instance().OnHuxTick) ticks();
    return calls;
  }
  std::string calls;
  // Optional, so that a callback can destroy the timer while it is ticking.
  std::optional<CallbackTimer> timer{std::in_place};
  const engine::time::FixedStep step{1};
};

TEST_F(CallbackTimerTest, CallsBackInFirstTickAfterDelay) {
  timer->SetTimer("now", Note("now"), 0);
  timer->SetTimer("later", Note("dropped"), 0);
  // Replaces "dropped". After one tick 1 has passed, less than 1.5; after two, 2 has, so it runs
  // in the second.
  timer->SetTimer("later", Note("later"), 1.5f);
  timer->SetTimer("never", Note("never"), 0);
  timer->Cancel("never");
  EXPECT_EQ(calls, "");
  EXPECT_EQ(Tick(), "now");
  EXPECT_EQ(Tick(), "later");
  EXPECT_FALSE(NoxTimeManager::Instance().OnHuxTick) << "a timer with nothing pending must stop listening";
}

TEST_F(CallbackTimerTest, CallbacksMayChangeOrEndTheTimer) {
  const auto setOthers = [this] {
    calls += "a";
    timer->SetTimer("a", Note("again"), -1);
    // Postpones "b", which was due in this same tick, so "too early" must not run.
    timer->SetTimer("b", Note("b"), 1.5f);
  };
  timer->SetTimer("a", setOthers, 0);
  timer->SetTimer("b", Note("too early"), 0);
  EXPECT_EQ(Tick(), "a");
  EXPECT_EQ(Tick(), "again");
  EXPECT_EQ(Tick(), "b");

  CallbackTimer other;
  const auto endTimer = [this] { timer.reset(); };
  timer->SetTimer("end", endTimer, 0);
  // Also due, but its timer is destroyed by "end" first; `other` must still get its tick.
  timer->SetTimer("after", Note("after"), 0);
  other.SetTimer("other", Note("other"), 0);
  EXPECT_EQ(Tick(), "other");
}

}  // namespace
}  // namespace ReactiveViewLayer
