/*
 * Checks in which order the dispatcher delivers actions, and how stores replace or change their
 * records. The recorders append to one shared string, so a single comparison shows who got what
 * and when. Registrations and stores outlast a test: the fixture takes its recorders out again,
 * while the stores keep their state for the tests that follow.
 */
#include "client/ui/view/Store.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/LogForTest.h"
#include "engine/scene/World.h"

namespace ReactiveViewLayer {
namespace {

struct Counted {
  int by;
};
struct Renamed {
  std::string name;
};

// Records the actions that it receives.
struct Recorder {
  std::string name;
  std::string* calls;
  // Runs after the entry is written, so the entries of actions dispatched here come behind it.
  std::function<void(const Counted&)> afterwards = {};
  void OnCounted(const Counted& action) {
    *calls += fmt::format("{}{} ", name, action.by);
    if (afterwards) afterwards(action);
  }
  void OnRenamed(const Renamed& action) { *calls += fmt::format("{}:{} ", name, action.name); }
};

struct DispatcherTest : testing::Test {
  ~DispatcherTest() override {
    // The dispatcher would otherwise keep pointers to recorders that are gone. This also runs when
    // a test has already removed `a` or never added `b`.
    Dispatcher::UnregisterHandler(&a, &Recorder::OnCounted);
    Dispatcher::UnregisterHandler(&b, &Recorder::OnCounted);
  }
  std::string calls;
  Recorder a{"a", &calls}, b{"b", &calls};
};

TEST_F(DispatcherTest, ActionsReachTheHandlersOfTheirClassOneAtATime) {
  Dispatcher::RegisterHandler(&a, &Recorder::OnCounted);
  Dispatcher::RegisterHandler(&b, &Recorder::OnCounted);
  Dispatcher::RegisterHandler(&b, &Recorder::OnRenamed);
  a.afterwards = [](const Counted& action) {
    if (action.by == 1) {
      // Both actions wait until `b` has received Counted{1}, so b1 comes before b:x, and a2 b2
      // come last.
      Dispatcher::Dispatch(Renamed{"x"});
      Dispatcher::Dispatch(Counted{2});
    }
  };
  Dispatcher::Dispatch(Counted{1});
  EXPECT_EQ(calls, "a1 b1 b:x a2 b2 ");
  // The fixture's destructor removes only the OnCounted handlers.
  Dispatcher::UnregisterHandler(&b, &Recorder::OnRenamed);
}

TEST_F(DispatcherTest, UnregisteringDuringDeliverySkipsNoHandler) {
  Dispatcher::RegisterHandler(&a, &Recorder::OnCounted);
  Dispatcher::RegisterHandler(&b, &Recorder::OnCounted);
  // `a` leaves while action 1 is being delivered: `b` must still get 1, and only `b` gets 2.
  a.afterwards = [this](const Counted&) { Dispatcher::UnregisterHandler(&a, &Recorder::OnCounted); };
  Dispatcher::Dispatch(Counted{1});
  Dispatcher::Dispatch(Counted{2});
  EXPECT_EQ(calls, "a1 b1 b2 ");
}

TEST_F(DispatcherTest, HandlersWaitForOthersWithoutRunningTwice) {
  Dispatcher::RegisterHandler(&a, &Recorder::OnCounted, &b);
  Dispatcher::RegisterHandler(&b, &Recorder::OnCounted, &a);  // in a cycle, the first one runs last
  Dispatcher::Dispatch(Counted{1});
  // `a` was registered first but waits for `b`. That `b` waits for `a` in turn must neither block
  // the delivery nor run `a` twice.
  EXPECT_EQ(calls, "b1 a1 ");
}

TEST_F(DispatcherTest, ExceptionEndsOnlyTheCurrentAction) {
  Dispatcher::RegisterHandler(&a, &Recorder::OnCounted);
  Dispatcher::RegisterHandler(&b, &Recorder::OnCounted);
  a.afterwards = [](const Counted& action) {
    // Only action 1 fails, so that 2 and 3 can show that delivery goes on.
    if (action.by != 1) return;
    Dispatcher::Dispatch(Counted{2});
    throw std::runtime_error("the handler failed");
  };
  EXPECT_THROW(Dispatcher::Dispatch(Counted{1}), std::runtime_error);
  // `b` misses action 1, and Counted{2} stays queued until the next dispatch, which delivers it
  // ahead of 3.
  EXPECT_EQ(calls, "a1 ");
  Dispatcher::Dispatch(Counted{3});
  EXPECT_EQ(calls, "a1 a2 b2 a3 b3 ");
}

TEST_F(DispatcherTest, SkipsSubscribersThatWereDestroyed) {
  struct Panel : engine::Component {
    void OnCounted(const Counted&) { ++received; }
    int received = 0;
  };
  engine::World world;
  auto* panel = engine::SceneObject::Create("Panel")->Add<Panel>();
  Dispatcher::RegisterHandler(panel, &Panel::OnCounted);
  Dispatcher::RegisterHandler(&a, &Recorder::OnCounted);
  Dispatcher::Dispatch(Counted{1});
  EXPECT_EQ(panel->received, 1);
  engine::DestroyNow(panel);
  engine::LogForTest log;
  Dispatcher::Dispatch(Counted{2});
  EXPECT_EQ(calls, "a1 a2 ");
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("has subscribers that no longer exist"));
  Dispatcher::UnregisterHandler(panel, &Panel::OnCounted);  // its memory lives until the end of the frame
  // Drops what has been logged so far, so the last check sees only messages from Counted{3}.
  log.Take();
  Dispatcher::Dispatch(Counted{3});
  EXPECT_EQ(log.TakeText(), "");
}

// Separate from Counted, so the stores here don't receive what the dispatcher's tests send.
struct Added {
  int by;
};
struct CounterState {
  int count = 5;
};
class CounterStore : public Store<CounterStore, CounterState> {
 public:
  CounterStore() { RegisterHandler(&CounterStore::OnAdded); }

 private:
  void OnAdded(const Added& action) { SetState({.count = GetState()->count + action.by}); }
};

TEST(Store, ReplacesItsRecordAndNotifies) {
  Stores::EnsureAll();  // creates the store, which would miss the next action otherwise
  Dispatcher::Dispatch(Added{2});
  CounterStore& store = CounterStore::Instance();
  // The initial 5 and the 2 just added.
  EXPECT_EQ(store.GetState()->count, 7);

  const auto before = store.GetState();
  int changes = 0;
  const engine::Action<> listener = [&] { ++changes; };
  store.onChanged += listener;
  Dispatcher::Dispatch(Added{0});
  store.onChanged -= listener;
  Dispatcher::Dispatch(Added{1});
  // Added{0} counts although the total stays 7; Added{1} comes after the listener was removed.
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(before->count, 7);
  EXPECT_EQ(store.GetState()->count, 8);
}

TEST(Store, RecordsStayValidUntilTheEndOfTheFrame) {
  engine::World world;
  // The pointer from GetState is gone after this statement. Once the dispatch below replaces the
  // record, only KeepForThisFrame still holds it.
  const CounterState& before = *CounterStore::Instance().GetState();
  // A copy, as comparing the reference with itself would prove nothing.
  const int count = before.count;
  Dispatcher::Dispatch(Added{1});
  EXPECT_EQ(before.count, count);
  Dispatcher::Dispatch(Added{-1});  // restores the count for other tests
}

// The record of TallyStore, which changes it in place.
struct Tally {
  std::vector<int> received;
};
class TallyStore : public Store<TallyStore, Tally> {
 public:
  TallyStore() { RegisterHandler(&TallyStore::OnAdded); }

 private:
  void OnAdded(const Added& action) {
    // No new record is made, so pointers handed out earlier see the change, and Notify has to be
    // called explicitly.
    MutableState().received.push_back(action.by);
    Notify();
  }
};

TEST(Store, MayChangeItsRecordInPlace) {
  TallyStore& store = TallyStore::Instance();
  const auto record = store.GetState();
  std::size_t countInListener = 0;
  const engine::Action<> listener = [&] { countInListener = record->received.size(); };
  store.onChanged += listener;
  Dispatcher::Dispatch(Added{0});
  store.onChanged -= listener;
  // The listener runs after the value was added, so it sees the final size, which is at least 1;
  // the initial 0 would fail here.
  EXPECT_EQ(countInListener, record->received.size());
  EXPECT_EQ(record->received.back(), 0);
}

}  // namespace
}  // namespace ReactiveViewLayer
