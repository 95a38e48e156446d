#include "client/kernel/StateMachine.h"

#include <gtest/gtest.h>

namespace WylStateMachine {
namespace {

using Result = StateMachine::Result;

// Logs every call, and returns whatever the test has set.
struct LoggingState : State {
  LoggingState(std::string name, std::string& log) : name(std::move(name)), log(log) {}
  Result OnEnter() override {
    log += "+" + name;
    return onEnter;
  }
  Result Update(float) override {
    log += "." + name;
    if (inUpdate) inUpdate();
    return onUpdate;
  }
  void OnExit() override { log += "-" + name; }
  void Dispose() override { log += "!" + name; }

  std::string name;
  std::string& log;
  Result onEnter = Result::Continue;
  Result onUpdate = Result::Continue;
  std::function<void()> inUpdate;
};

std::string Thrown(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  return "";
}

struct StateMachineTest : testing::Test {
  std::shared_ptr<LoggingState> Add(const std::string& name, std::string success = {}, std::string failure = {}) {
    auto state = std::make_shared<LoggingState>(name, log);
    machine.AddState(name, state, std::move(success), std::move(failure));
    return state;
  }
  std::string log;
  StateMachine machine;
};

TEST_F(StateMachineTest, FollowsLabelsWithinOneCall) {
  const auto a = Add("a", "b", "c");
  const auto b = Add("b", "c");
  const auto c = Add("c");
  a->onEnter = Result::Success;
  EXPECT_EQ(machine.Initialize(), Result::Continue);
  EXPECT_EQ(log, "+a-a+b");
  b->onUpdate = Result::Success;
  EXPECT_EQ(machine.Update(0.1f), Result::Continue);
  EXPECT_EQ(machine.GetStateString(), "c/");
  machine.Idle();
  machine.Idle();
  EXPECT_EQ(machine.GetCurrentState(), "");
  machine.Dispose();
  EXPECT_EQ(log, "+a-a+b.b-b+c-c!a!b!c");
}

TEST_F(StateMachineTest, ErrorsNameTheWrongLabel) {
  Add("a")->onUpdate = Result::Failure;
  EXPECT_EQ(Thrown([&] { Add("a"); }), "Error, duplicate state label found - a");
  machine.Initialize();
  EXPECT_EQ(Thrown([&] { machine.Update(0); }), "Error, unknown next label from current label a");
  EXPECT_EQ(Thrown([&] { machine.SetState(""); }), "Error, unknown next label being set ()");
  EXPECT_EQ(Thrown([&] { machine.SetState("x"); }), "Error, unknown label \"x\" (current sm = a/)");
  EXPECT_EQ(machine.GetCurrentState(), "a");
}

TEST_F(StateMachineTest, StateCanRunChildMachine) {
  auto child = std::make_shared<StateMachine>();
  const auto inner = std::make_shared<LoggingState>("inner", log);
  child->AddState("inner", inner, "end");
  child->AddState("end", std::make_shared<ExitSuccessState>());
  const auto parent = std::make_shared<SuperState>();
  parent->SetChildStateMachine(child);
  machine.AddState("parent", parent, "next");
  Add("next");
  machine.Initialize();
  EXPECT_EQ(machine.GetStateString(), "parent/inner/");
  inner->onUpdate = Result::Success;
  machine.Update(0);
  EXPECT_EQ(machine.GetCurrentState(), "next");
  EXPECT_EQ(child->GetCurrentState(), "");
  EXPECT_EQ(log, "+inner.inner-inner+next");
}

TEST_F(StateMachineTest, StateMayDisposeOfItsMachine) {
  Add("a")->inUpdate = [&] { machine.Dispose(); };
  machine.Initialize();
  EXPECT_EQ(machine.Update(0), Result::Continue);
  EXPECT_EQ(log, "+a.a!a");
}

}  // namespace
}  // namespace WylStateMachine
