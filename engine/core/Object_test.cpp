/*
 * Tests how references and callbacks behave when objects die or listener lists change during a
 * call. Thing is the engine object whose lifetime Ref, Held and Function have to follow, while the
 * NotifyAll tests also use a plain struct and lambdas. They change the list from inside a
 * listener, so the order in which listeners are added decides what each test proves.
 */
#include "engine/core/Object.h"

#include <gtest/gtest.h>

#include <memory>
#include <optional>

#include "engine/core/Callback.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/NotifyAll.h"

namespace engine {
namespace {

struct Thing : Object {
  int calls = 0;
  int Count(int by) {
    calls += by;
    return calls;
  }
};

TEST(Ref, IsNullOnceItsObjectIsDestroyed) {
  auto first = std::make_unique<Thing>();
  const Ref<Thing> ref = first.get();
  const Ref<Object> wide = ref;
  EXPECT_EQ(ref, wide);
  first.reset();
  const auto second = std::make_unique<Thing>();  // may reuse the cell of the first object
  EXPECT_FALSE(ref);
  EXPECT_FALSE(wide);
  EXPECT_EQ(ref, nullptr);
  // Even in a reused cell the generation differs: it goes up by one when the first object ends,
  // say from 2 to 3.
  EXPECT_NE(ref, Ref<Thing>(second.get()));
  EXPECT_THROW(ref->calls = 1, MissingObject);
}

TEST(Held, CountsItsUses) {
  Thing thing;
  {
    Held<Thing> a = &thing;
    Held<Thing> b = a;
    EXPECT_EQ(thing.Holders(), 2u);
    // The count drops to 1 because `b` hands over its use and the one that `a` had before is
    // released.
    a = std::move(b);
    EXPECT_EQ(thing.Holders(), 1u);
    a = nullptr;
    EXPECT_EQ(thing.Holders(), 0u);
  }
  EXPECT_EQ(thing.Holders(), 0u);
}

TEST(Callback, CanBeComparedCombinedAndRemoved) {
  Thing thing;
  std::string log;
  const Function<int, int> count(&thing, &Thing::Count);
  const Function<int, int> note = [&](int) {
    log += "n";
    return -1;
  };
  Function<int, int> all = count + note + count;
  EXPECT_EQ(all(2), 4);  // the result of the last function
  EXPECT_EQ(log, "n");
  all -= Function<int, int>(&thing, &Thing::Count);  // equal, although created separately; removes the last match
  EXPECT_EQ(all, count + note);
  all -= note;
  all -= count;
  EXPECT_FALSE(all);
}

TEST(Callback, OfADestroyedObjectDoesNothing) {
  auto thing = std::make_unique<Thing>();
  const Function<int, int> count(thing.get(), &Thing::Count);
  thing.reset();
  EXPECT_EQ(count(1), 0);
}

TEST(Callback, IsNotEqualToThatOfANewObjectAtTheSameAddress) {
  std::optional<Thing> thing(std::in_place);
  const Function<int, int> first(&*thing, &Thing::Count);
  // Destroys the Thing and builds another in the same storage, so the address is equal but the
  // object is not.
  thing.emplace();
  EXPECT_NE(first, (Function<int, int>(&*thing, &Thing::Count)));
}

TEST(NotifyAll, SkipsListenersThatAreRemovedBeforeTheirTurn) {
  struct Listener {  // not an engine object, so calling it after its destruction would be an error
    int* count;
    void Call() { ++*count; }
  };
  int goneCalls = 0, backCalls = 0, lastCalls = 0;
  Action<> all;
  auto goes = std::make_unique<Listener>(&goneCalls);
  Listener returns{&backCalls};
  // Added first, so it runs before the listeners that it removes. On the second NotifyAll `goes`
  // is empty and it returns at once, leaving the list unchanged while allocations are counted.
  all += [&] {
    if (!goes) return;
    all -= Action<>(goes.get(), &Listener::Call);
    goes.reset();
    all -= Action<>(&returns, &Listener::Call);
    all += Action<>(&returns, &Listener::Call);
  };
  all += Action<>(goes.get(), &Listener::Call);
  all += Action<>(&returns, &Listener::Call);
  for (int i = 0; i < 10; ++i) all += [&] { ++lastCalls; };
  NotifyAll("a test", all);
  EXPECT_EQ(goneCalls, 0);
  // Removed and added again during the call, it must run once, neither skipped nor called twice.
  EXPECT_EQ(backCalls, 1);
  EXPECT_EQ(lastCalls, 10);
  EXPECT_EQ(CountAllocations([&] { NotifyAll("a test", all); }), 0);
}

TEST(NotifyAll, ListenersMayDestroyTheList) {
  auto all = std::make_unique<Action<>>();
  int calls = 0;
  *all += [&] { all.reset(); };
  *all += [&] { ++calls; };
  NotifyAll("a test", *all);
  // The second listener still runs, although the first has destroyed the list that is being
  // walked.
  EXPECT_EQ(calls, 1);
}

TEST(Callback, StaysEmptyWhenConverted) {
  EXPECT_FALSE(Action<const char*>(Action<std::string>()));
  EXPECT_FALSE(Action<>(std::function<void()>()));
}

}  // namespace
}  // namespace engine
