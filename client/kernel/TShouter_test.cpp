/*
 * Drives the listener list through GameFlowEvents while listeners attach, detach, shout again and
 * throw. Each Ear appends its name to one shared string, so a single comparison shows who was
 * called and in what order.
 */
#include "client/kernel/TShouter.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "client/kernel/GameFlowEvents.h"

namespace WylCommon {
namespace {

struct Ear : IGameFlowEarlobe {
  Ear(std::string name, std::string& received) : name(std::move(name)), received(received) {}
  void GameFlow_Event(enGameFlowEvent) override {
    received += name;
    // Cleared before it runs, because a nested shout can reach the same ear again and would
    // otherwise recurse without end.
    if (then) std::exchange(then, nullptr)();
  }
  const std::string name;
  std::string& received;
  std::function<void()> then;  // called once
};

TEST(TShouter, ListenersMayAttachAndDetachDuringShout) {
  GameFlowEvents events;
  std::string received;
  Ear a("a", received), b("b", received), c("c", received), late("+", received);
  for (Ear* ear : {&a, &b, &a, &c}) events.AttachEarlobe(ear);
  a.then = [&] {
    events.DetachEarlobe(&a);  // removes only the first of its two attachments
    events.DetachEarlobe(&b);
    events.AttachEarlobe(&late);
    events.ShoutEvent(GAMEFLOW_HideCombatUI);
    received += "|";
  };
  events.ShoutEvent(GAMEFLOW_CloseCombatUI);
  // The nested shout began after late attached and gives "aac+"; the outer one then goes on with
  // the second a and stops before late, giving "ac".
  EXPECT_EQ(received, "aac+|ac");

  received.clear();
  c.then = [] { throw std::runtime_error("no"); };
  // c throws before late is reached, so this shout adds only "ac".
  EXPECT_THROW(events.ShoutEvent(GAMEFLOW_ShowCombatUI), std::runtime_error);
  events.DetachEarlobe(&c);
  events.ShoutEvent(GAMEFLOW_ShowCombatUI);
  EXPECT_EQ(received, "aca+");

  received.clear();
  Ear last("!", received);
  a.then = [&] { events.AttachEarlobe(&last); };
  events.ShoutToLatecomersToo([](IGameFlowEarlobe& ear) { ear.GameFlow_Event(GAMEFLOW_ShowCombatUI); });
  EXPECT_EQ(received, "a+!");
}

}  // namespace
}  // namespace WylCommon
