#include "client/kernel/TShouter.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "client/kernel/GameFlowEvents.h"

namespace WylCommon {
namespace {

struct Ear : IGameFlowEarlobe {
  Ear(std::string name, std::string& heard) : name(std::move(name)), heard(heard) {}
  void GameFlow_Event(enGameFlowEvent) override {
    heard += name;
    if (then) std::exchange(then, nullptr)();
  }
  const std::string name;
  std::string& heard;
  std::function<void()> then;  // called once
};

TEST(TShouter, ListenersMayAttachAndDetachDuringShout) {
  GameFlowEvents events;
  std::string heard;
  Ear a("a", heard), b("b", heard), c("c", heard), late("+", heard);
  for (Ear* ear : {&a, &b, &a, &c}) events.AttachEarlobe(ear);
  a.then = [&] {
    events.DetachEarlobe(&a);  // removes only the first of its two attachments
    events.DetachEarlobe(&b);
    events.AttachEarlobe(&late);
    events.ShoutEvent(GAMEFLOW_HideCombatUI);
    heard += "|";
  };
  events.ShoutEvent(GAMEFLOW_CloseCombatUI);
  EXPECT_EQ(heard, "aac+|ac");

  heard.clear();
  c.then = [] { throw std::runtime_error("no"); };
  EXPECT_THROW(events.ShoutEvent(GAMEFLOW_ShowCombatUI), std::runtime_error);
  events.DetachEarlobe(&c);
  events.ShoutEvent(GAMEFLOW_ShowCombatUI);
  EXPECT_EQ(heard, "aca+");

  heard.clear();
  Ear last("!", heard);
  a.then = [&] { events.AttachEarlobe(&last); };
  events.ShoutToLatecomersToo([](IGameFlowEarlobe& ear) { ear.GameFlow_Event(GAMEFLOW_ShowCombatUI); });
  EXPECT_EQ(heard, "a+!");
}

}  // namespace
}  // namespace WylCommon
