/*
 * Checks the emitter through its public interface: order and conversion of arguments, removal,
 * changes made while handlers run, and use from several threads. Most tests let handlers append to
 * a string or a counter, so that the result shows which handlers ran and in what order.
 */
#include "client/core/runtime/EventEmitter.h"

#include <gtest/gtest.h>

#include <thread>

namespace Hux {
namespace {

struct Listener {
  std::string received;
  void OnText(std::string text) { received += text; }
};

TEST(EventEmitter, CallsHandlersInOrderWithConvertedArguments) {
  EventEmitter emitter;
  std::string received;
  emitter.On<const std::string&, double>(
      "Won", [&](const std::string& who, double by) { received += who + std::to_string(int(by)); });
  emitter.On<std::string, int>("Won", [&](std::string who, int by) { received += who + std::to_string(by); });
  // The literal arrives as a const char*, which neither handler takes exactly, so both calls
  // convert their arguments. In the next emission the second handler fits exactly and only the
  // first needs conversion.
  emitter.Emit("Won", "a", 1);
  emitter.Emit("Won", std::string("b"), 2);
  emitter.Emit("Lost");
  EXPECT_EQ(received, "a1a1b2b2");
  EXPECT_THROW(emitter.Emit("Won", "c"), engine::Value::Mismatch);
  EXPECT_THROW(emitter.Emit("Won", 3, 3), engine::Value::Mismatch);
  EXPECT_THROW(emitter.Emit("Won", "d", 1LL << 40), engine::Value::Mismatch);  // more than an int holds
}

TEST(EventEmitter, RemovesByCallbackAndByHandle) {
  EventEmitter emitter;
  Listener listener;
  // Builds a new Action each time, so removal by callback works only if Actions with the same
  // object and method compare equal.
  const auto handler = [&] { return Action<std::string>(&listener, &Listener::OnText); };
  emitter.On("Said", handler());
  EventEmitter::Handle second = emitter.On("Said", handler());
  EventEmitter::Handle once = emitter.Once("Said", handler());
  emitter.Emit("Said", "x");
  EXPECT_EQ(listener.received, "xxx");
  emitter.Emit("Said", "y");
  EXPECT_EQ(listener.received, "xxxyy");
  once.Clear();  // it has already removed itself
  // Takes away the first of the two equal registrations. The one that is left answers "z" and is
  // ended by second.Clear().
  emitter.Remove("Said", handler());
  emitter.Emit("Said", "z");
  EXPECT_EQ(listener.received, "xxxyyz");
  second.Clear();
  second.Clear();
  emitter.On("Said", handler());
  emitter.Emit("Said", ".");
  EXPECT_EQ(listener.received, "xxxyyz.");
  emitter.Dispose();
  emitter.Emit("Said", "!");
  EXPECT_EQ(listener.received, "xxxyyz.");
}

TEST(EventEmitter, EmissionCallsHandlersRegisteredWhenItBegan) {
  EventEmitter emitter;
  std::string received;
  EventEmitter::Handle last;
  emitter.Once<>("Go", [&] {
    received += "1";
    last.Clear();
    emitter.On<>("Go", [&] { received += "3"; });
    emitter.Emit("Go");
    received += "|";
  });
  last = emitter.On<>("Go", [&] { received += "2"; });
  emitter.Emit("Go");
  // The first handler removes itself, writes 1, removes "2" and adds "3". The nested emission sees
  // only "3"; then the outer one goes on with its old list and still calls "2".
  EXPECT_EQ(received, "13|2");
}

TEST(EventEmitter, HandlerMayThrowOrDestroyTheEmitter) {
  auto emitter = std::make_unique<EventEmitter>();
  int calls = 0;
  emitter->Once<>("Go", [] { throw std::runtime_error("the handler failed"); });
  emitter->On<>("Go", [&] { emitter.reset(); });
  emitter->On<>("Go", [&] { ++calls; });
  // The Once handler is removed before it throws, and the exception keeps the other two from
  // running. The next emission therefore starts with the handler that destroys the emitter, and
  // must still reach the one that counts.
  EXPECT_THROW(emitter->Emit("Go"), std::runtime_error);
  EXPECT_EQ(calls, 0);
  emitter->Emit("Go");
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(emitter);
}

TEST(EventEmitter, ServesSeveralThreads) {
  EventEmitter emitter;
  int calls = 0;  // emissions are one after the other, so this needs no lock
  {
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) {
      threads.emplace_back([&] {
        for (int round = 0; round < 200; ++round) {
          // Each emission should find at least the handler of its own thread, which gives 4 * 200
          // = 800 calls. Handlers that other threads have registered at that moment add more.
          EventEmitter::Handle handle = emitter.On<int>("Go", [&](int by) { calls += by; });
          emitter.Emit("Go", 1);
          handle.Clear();
        }
      });
    }
  }
  EXPECT_GE(calls, 800);
}

}  // namespace
}  // namespace Hux
