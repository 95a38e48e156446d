/*
 * Tests two wrappers that decide at call time whether a callback may run: SafeAction by the
 * existence of its owner, ZentroAction by the state of the hub connection.
 */
#include "client/core/runtime/SafeAction.h"

#include <gtest/gtest.h>

#include "client/core/runtime/ZentroAction.h"

namespace Hux {
namespace {

TEST(SafeAction, RunsOnlyWhileTheOwnerExists) {
  auto owner = std::make_unique<engine::Object>();
  std::string received;
  const Action<std::string, int> action = SafeAction::Wrap(
      owner.get(),
      Action<std::string, int>([&](std::string text, int times) { received += text + std::to_string(times); }));
  const Action<int> lambda = SafeAction::Wrap(owner.get(), [&](int number) { received += std::to_string(number); });
  const auto function =
      SafeAction::WrapFunction(owner.get(), Function<int, int>([](int number) { return 2 * number; }), 5);
  action("a", 1);
  lambda(2);
  EXPECT_EQ(function(4), 8);
  // Destroys the owner although three wrappers still refer to it. From here on, the actions do
  // nothing and the function returns its fallback, 5.
  owner.reset();
  action("b", 1);
  lambda(3);
  EXPECT_EQ(function(4), 5);
  EXPECT_EQ(received, "a12");
}

TEST(ZentroAction, ChecksTheConnectionAtEachCall) {
  struct Hub : HubLink {
    bool connected = false;
    bool IsConnected() const override { return connected; }
  };
  int calls = 0;
  // Wrapped before a hub exists, so the connection cannot be judged at this point.
  const auto action = ZentroAction::Wrap(Action<int>([&](int by) { calls += by; }));
  action(1);
  {
    Hub hub;
    HubLink::Install(&hub);
    action(10);
    hub.connected = true;
    action(100);
  }
  action(1000);
  // Each call adds a different power of ten, so the sum shows which ones ran: only the call made
  // while the hub was connected.
  EXPECT_EQ(calls, 100);
}

}  // namespace
}  // namespace Hux
