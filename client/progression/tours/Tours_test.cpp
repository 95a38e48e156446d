/*
 * Checks how sequences and selectors pass on the status of their children, and how a UI stack tour
 * deals with malformed steps. Scripted nodes append to one shared string, so a test can compare
 * the exact order of calls across nodes.
 */
#include <gtest/gtest.h>

#include <deque>
#include <string>

#include "client/progression/tours/BT_OpenUIStackTour.h"

namespace {

using Status = BTBehavior::Status;

// Returns the given answers in turn, repeats the last one, and records its calls.
struct Scripted : BTBehavior {
  Scripted(std::string name, std::string& calls, std::deque<Status> answers)
      : name(std::move(name)), calls(calls), answers(std::move(answers)) {}
  // The log reads "a+" for Initialize, "a" for Update, "a- " for a normal end and "a! " for an
  // abort.
  void Initialize() override { calls += name + "+"; }
  Status Update() override {
    calls += name;
    const Status answer = answers.front();
    // The last answer is never removed, so the list must start with at least one.
    if (answers.size() > 1) answers.pop_front();
    return answer;
  }
  void Terminate(Status status) override { calls += name + (status == Status::Abort ? "! " : "- "); }

  std::string name;
  std::string& calls;
  std::deque<Status> answers;
};

TEST(BTBehavior, SequenceResumesAtRunningChild) {
  std::string calls;
  BTSequence steps;
  steps.Add<Scripted>("a", calls, std::deque{Status::Success});
  steps.Add<Scripted>("b", calls, std::deque{Status::Running, Status::Running, Status::Success});
  steps.Add<BTAbort>();
  EXPECT_EQ(steps.Tick(), Status::Running);
  EXPECT_EQ(steps.Tick(), Status::Running);
  EXPECT_EQ(steps.Tick(), Status::Abort);
  // Three ticks: a begins, succeeds and ends in the first, while b is updated once per tick. Had
  // the sequence not resumed at b, a would appear again.
  EXPECT_EQ(calls, "a+aa- b+bbbb- ");
  steps.Tick();
  EXPECT_EQ(calls, "a+aa- b+bbbb- a+aa- b+bb- ") << "a finished sequence must start over with its first step";
}

// Abort stops the selector just as Success does: in the last case b would succeed but is not
// asked.
TEST(BTBehavior, SelectorRunsChildrenUntilOneDoesNotFail) {
  const struct {
    Status first, second, expected;
  } cases[] = {{Status::Failure, Status::Failure, Status::Failure},
               {Status::Failure, Status::Running, Status::Running},
               {Status::Success, Status::Abort, Status::Success},
               {Status::Abort, Status::Success, Status::Abort}};
  for (const auto& [first, second, expected] : cases) {
    std::string calls;
    BTSelector either;
    either.Add<Scripted>("a", calls, std::deque{first});
    either.Add<Scripted>("b", calls, std::deque{second});
    EXPECT_EQ(either.Tick(), expected) << calls;
  }
  EXPECT_EQ(BTSequence().Tick(), Status::Invalid) << "an empty sequence must be invalid";
}

TEST(BT_OpenUIStackTour, EndsBeforeMalformedStep) {
  const std::string step = BT_OpenUIStackTour::GetItemString("UIButton", "Events", {60, 0.5f, 0}, -90);
  EXPECT_EQ(step, "UIButton:Events:60;0.5;0:-90");
  const std::string two = BT_OpenUIStackTour::ConcatItems({step, step});
  // The malformed second step does not spoil the valid first one, which is still running. A
  // malformed first step aborts at once.
  EXPECT_EQ(BT_OpenUIStackTour(two + ",UIButton:Events").Tick(), Status::Running);
  EXPECT_EQ(BT_OpenUIStackTour("UILabel:Events:0;0;0:0").Tick(), Status::Abort);
  EXPECT_EQ(BT_OpenUIStackTour("").Tick(), Status::Abort);
}

}  // namespace
