/*
 * Tests the automation tools from script text to played step, and the benchmark observers. Tests
 * that need objects or frames create a Headless engine first and advance it by hand, while the
 * others work on plain data. Registries, callbacks and switches are static and outlive a test, so
 * tests that set them to something that refers to their own variables replace or clear it before
 * they end.
 */
#include <gtest/gtest.h>

#include "client/core/runtime/Coroutines.h"
#include "client/devtools/automation/CustomCommandRegistry.h"
#include "client/devtools/automation/FrameSynchMarkerVisual.h"
#include "client/devtools/automation/GorvaneCommandsPanel.h"
#include "client/devtools/automation/GorvaneEditCommandPanel.h"
#include "client/devtools/automation/GorvaneInteractionInterceptor.h"
#include "client/devtools/automation/GorvaneRunMetricSet.h"
#include "client/devtools/automation/GorvaneTestRunner.h"
#include "client/devtools/automation/GorvaneUserFeedback.h"
#include "client/devtools/automation/Targets.h"
#include "client/devtools/automation/TestResults.h"
#include "client/devtools/benchmarker/Benchmarker.h"
#include "client/devtools/benchmarker/Observers.h"
#include "engine/app/Driver.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace Vardel::Gorvane {
namespace {

TEST(AutomationTest, ScriptConvertsToStepsAndBack) {
  const std::string script =
      "within 30\nchoose Next\ntouch UpgradeBar\ntry tap 10 20\ngone Next\nrest e1\nwithin 5\ntype Reed\nkey "
      "Escape\ncheat grant wood 5\n";
  GorvaneTest test = GorvaneTest::FromScript("a", "# a comment\n" + script);
  // The script has ten lines, but the two "within" lines only set the time limit of the steps
  // after them, which leaves eight steps. The comment line in front adds none and is missing from
  // the text converted back.
  ASSERT_EQ(test.Commands().size(), 8u);
  EXPECT_EQ(test.Commands()[0]->TargetDisplayName(), "Text \"Next\"");
  EXPECT_FALSE(test.Commands()[2]->_isRequired);
  EXPECT_EQ(test.Commands()[6]->CommandName(), "Invoke key");
  EXPECT_EQ(test.ToScript(), script);
}

TEST(AutomationTest, StepsOfUnknownTypeAreSkipped) {
  GorvaneTest test;
  // The first entry keeps its default type, for which there is no creator, so it yields no step.
  test._serializedCommands.resize(2);
  test._serializedCommands[1]._commandType = GorvaneCommandType::CustomMethodCommand;
  test._serializedCommands[1]._commandData = "Tap";
  test._serializedCommands[1]._timeout = 2.25f;
  ASSERT_EQ(test.Commands().size(), 1u);
  // "Tap" contains no semicolon, so the method name falls back to "Invoke", which follows the
  // prefix "Invoke".
  EXPECT_EQ(test.Commands()[0]->CommandName(), "Invoke Invoke");
  // Ties round to the even tenth: 2.25 is 22.5 tenths and becomes 22, while 2.75 is 27.5 tenths
  // and becomes 28.
  EXPECT_EQ(test.Commands()[0]->Timeout(), 2.2f);
  EXPECT_EQ(RoundToTenths(2.75f), 2.8f);
}

TEST(AutomationTest, CustomCreatorsMayLeaveStepsToTheBuiltInClasses) {
  GorvaneCommandData step;
  step._commandType = GorvaneCommandType::Drop;
  GorvaneCommand::Ptr custom = std::make_shared<WaitCommand>();
  // The first call hands out the WaitCommand and leaves null behind, so the second call gets null
  // and Instantiate falls back to the built-in class for Drop.
  GorvaneCommand::RegisterCustomCommandCreator(step._commandType, [&] { return std::exchange(custom, nullptr); });
  EXPECT_EQ(GorvaneCommand::Instantiate(step)->CommandName(), "Wait");
  EXPECT_EQ(GorvaneCommand::Instantiate(step)->CommandName(), "Drop");
  // The creator above refers to a local variable and the registry has no removal, so a creator
  // that returns null takes its place and leaves Drop to the built-in class.
  GorvaneCommand::RegisterCustomCommandCreator(step._commandType, [] { return GorvaneCommand::Ptr(); });
}

TEST(AutomationTest, PausesAreRecordedBeforeEachStep) {
  GorvaneTest test;
  test.AddTest();
  test._recordWaits = true;
  test.AddTest();
  // The first AddTest adds one step. The second, with recording of pauses switched on, adds a
  // pause and a step, which makes three.
  EXPECT_EQ(test.Commands().size(), 3u);
  GorvaneTest withAllPauses;
  withAllPauses._recordWaits = true;
  withAllPauses.AddTest();
  ASSERT_EQ(withAllPauses.Commands().size(), 2u);
  EXPECT_EQ(withAllPauses.Commands()[0]->Timeout(), 0) << "nothing has happened before the first step";
}

TEST(AutomationTest, EqualRandomPlaceholdersGetTheSameText) {
  PopulateWidgetInputFieldCommand command;
  command._commandData = "{Random:3}x{Random:3}{Random:99999999999}";
  const std::string text = command.GetTextToPopulate();
  // Three letters, the x at position 3 and the same three letters at 4 to 6. The rest starts at 7
  // and stays as it was, because its count does not fit into 32 bits.
  EXPECT_EQ(text.substr(0, 3), text.substr(4, 3));
  EXPECT_EQ(text.substr(7), "{Random:99999999999}");
}

TEST(AutomationTest, PathsDistinguishSiblingsOfTheSameName) {
  engine::Headless game;
  auto* canvas = engine::SceneObject::Create("Canvas");
  auto* firstButton = engine::SceneObject::Create("Button", canvas);
  auto* second = engine::SceneObject::Create("Button", canvas);
  const HierarchyPath path(*second);
  // The numbers count from 0, so the second of two buttons is Button:1.
  EXPECT_EQ(path.ToString(), "Canvas:0/Button:1");
  EXPECT_EQ(path.Find(), second);
  EXPECT_FALSE(path.IsSameTarget(nullptr));
  engine::DestroyNow(firstButton);
  // With the first button gone, the remaining one is no longer number 1, so the old path finds
  // nothing rather than a different object.
  EXPECT_EQ(path.Find(), nullptr);
}

TEST(AutomationTest, CheatsIgnoreCaseAndExtraSpaces) {
  CustomCommandRegistry::Arguments receivedArguments;
  // Stored under "give", so the registration below replaces this one, and with it the reference to
  // a local variable.
  CustomCommandRegistry::RegisterCommand("GiVe", [&](const auto& arguments) { receivedArguments = arguments; });
  EXPECT_TRUE(CustomCommandRegistry::TryToExecuteCommand("  Give    xp  10 "));
  EXPECT_EQ(receivedArguments, (CustomCommandRegistry::Arguments{"xp", "10"}));
  CustomCommandRegistry::RegisterCommand("give", [](const auto&) { throw std::runtime_error("the cheat failed"); });
  // The exception of the handler must end as a return value of false, just like the unknown verb
  // on the next line.
  EXPECT_FALSE(CustomCommandRegistry::TryToExecuteCommand("give"));
  EXPECT_FALSE(CustomCommandRegistry::TryToExecuteCommand("take"));
}

TEST(AutomationTest, TestsWaitForCheatsThatTakeTime) {
  engine::Headless game;
  using Interop = GorvaneCheatCommandInterop;
  std::string command;
  Interop::WaitForCheatToFinish = true;
  Interop::CheatCommandHandler = [&](const std::string& text) {
    command = text;
    // Completion is reported five frames after the handler has returned, so Play can succeed only
    // if it keeps the frames running while it waits.
    Hux::Coroutines::WaitFrames(5, [] { Interop::CheatFinished = true; });
  };
  GorvaneTest test = GorvaneTest::FromScript("a", "within 1\ncheat Give wood\n");
  EXPECT_EQ(GorvaneTestRunner(game, "").Play(test), "");
  EXPECT_EQ(command, "Give wood");
  // This handler does not report completion. The flag from the first run does not help, because it
  // is reset before each call of the handler, so Play must return an error.
  Interop::CheatCommandHandler = [](const std::string&) {};
  EXPECT_NE(GorvaneTestRunner(game, "").Play(test), "");
  // Both are static. Without this, cheats in later tests would go to the handler above instead of
  // the registry.
  Interop::WaitForCheatToFinish = false;
  Interop::CheatCommandHandler = nullptr;
}

TEST(AutomationTest, EditPanelBrowsesAndDeletesSteps) {
  engine::Headless game;
  auto* panel = engine::SceneObject::Create("Panel")->Add<GorvaneEditCommandPanel>();
  panel->Show(std::make_shared<GorvaneTest>(GorvaneTest::FromScript("a", "choose A\nchoose B\n")));
  panel->NextCommand();
  panel->NextCommand();
  EXPECT_EQ(panel->Label(), "Command 2 of 2: Click Labeled Object Text \"B\"");
  panel->DeleteCommand();
  // Step B is deleted and A is the only one left, so there is nothing to browse to in either
  // direction.
  EXPECT_FALSE(panel->HasNext() || panel->HasPrevious());
  // The first of these calls empties the test and the second finds no step to delete, which the
  // panel must tolerate.
  panel->DeleteCommand();
  panel->DeleteCommand();
  EXPECT_EQ(panel->CurrentCommand(), nullptr);
}

TEST(AutomationTest, RecordedTestCanBePlayedAtOnce) {
  engine::Headless game({.developer = "Select"});
  GorvaneCommandsPanel::OpenOrClose();
  const GorvaneRecorder& recorder = *GorvaneRecorder::Instance();
  std::string feedback;
  GorvaneUserFeedback::OnFeedbackShown = [&](const std::string& message, bool) { feedback = message; };
  // The map is sorted by script and "frames 2" is a prefix of the other one, so the successful run
  // comes first and the failing one must work on the same panel after it.
  for (const auto& [script, result] : std::map<std::string, std::string>{
           {"frames 2", "completed successfully."}, {"frames 2\nkey None", "failed at step #2 <i>Invoke key </i>"}}) {
    *recorder.test = GorvaneTest::FromScript("", script);
    recorder.Owner().Get<GorvaneCommandsPanel>()->Play();
    // One frame here is enough for the result to arrive, although the script itself waits for two.
    game.RunFrames(1);
    EXPECT_EQ(feedback, "Gorvane test \"recorded\" " + result);
    EXPECT_FALSE(recorder.IsEnabled()) << "the recorder must be off while a recording plays";
  }
  // The callback refers to a local variable, so it must not outlive this test.
  GorvaneUserFeedback::OnFeedbackShown = nullptr;
}

TEST(AutomationTest, ObjectsCanAskForAPauseBeforeTestsTouchThem) {
  engine::Headless game;
  auto* button = engine::SceneObject::Create("Button");
  engine::SceneObject::Create("Camera")->Add<engine::Camera>();
  // Straight ahead of the camera, so that a tap in the middle of the screen hits it.
  button->SetPosition({0, 0, 10});
  button->Add<engine::BoxCollider>();
  button->Add<AutomationDelayer>()->_secondsToWaitBeforeInteraction = 0.5f;
  const auto names = std::make_shared<std::string>();  // shared, because the interceptor outlives this test
  GorvaneInteractionInterceptor::RegisterInteractionBeforeInterceptor(
      [names](const engine::SceneObject& object) { *names += object.Name(); });
  game.RunFrames(1);
  const std::int64_t startFrame = engine::time::FrameNumber();
  const engine::Vector2 center(engine::screen::Width() / 2.0f, engine::screen::Height() / 2.0f);
  EXPECT_EQ(game.MakeLinePlayer()(fmt::format("tap {} {}", center.x, center.y)), "");
  EXPECT_EQ(*names, "Button");
  // Half a second at 60 frames per second is 30 frames. More are allowed, because the tap itself
  // may take some.
  EXPECT_GE(engine::time::FrameNumber() - startFrame, 30);
}

TEST(AutomationTest, TheMarkerCountsHundredthsOfASecond) {
  const FrameSynchMarkerVisual::Colors colors = FrameSynchMarkerVisual::OutputColors(0.05);
  // 0.05 s are 5 hundredths, binary 101, so bits 0 and 2 are lit. The bits start at index 4, after
  // the dots that locate the row, which gives 4 and 6.
  for (std::size_t i = 4; i < colors.size(); ++i) EXPECT_EQ(colors[i].r > 0, i == 4 || i == 6) << i;
}

TEST(AutomationTest, ResultsOfNestedTestsAreIndented) {
  TestResultSummary summary{
      .TestName = "a", .NumberOfSuccesses = 3, .NumberOfFailures = 1, .SummaryMessage = {}, .ParentName = {}};
  // Successes are shown against the sum of both counts: 3 of 3 + 1.
  EXPECT_EQ(summary.ToString(), "a 3/4 (75 %) passed\n");
  summary.ParentName = "b";
  summary.SummaryMessage = "why";
  // A parent's name indents the result by one tab, and the message goes one tab deeper than its
  // result.
  EXPECT_EQ(summary.ToString(), "\ta 3/4 (75 %) passed\n\t\twhy\n");
}

TEST(AutomationTest, LaterRunContinuesEarlierMeasurements) {
  GorvaneRunMetricSet before{
      .runId = "a", .metricName = "fps", .clientId = {}, .sampleTimes = {1, 2, 0, 5}, .sampleValues = {60, 59}};
  GorvaneRunMetricSet now{
      .runId = "a", .metricName = "fps", .clientId = {}, .sampleTimes = {1, 0}, .sampleValues = {58}};
  now.Merge(before, 10);
  // Only times that have a value are taken over from the earlier run, so its 0 and 5 are dropped.
  // The offset of 10 moves the new time 1 to 11, while the last 0 has no value yet and stays 0.
  EXPECT_EQ(now.sampleTimes, (std::vector<float>{1, 2, 11, 0}));
  EXPECT_EQ(now.sampleValues, (std::vector<float>{60, 59, 58}));
  now.Save();
  // Compared as text, after a round trip through storage.
  EXPECT_EQ(GorvaneRunMetricSet::Load()->ToString(), now.ToString());
}

TEST(BenchmarkerTest, AwaitedLoadsAreMeasuredUntilDone) {
  // Static, so that the callback below can use it without a capture.
  static std::vector<std::string> jobs;
  engine::Headless game;
  const auto load = std::make_shared<engine::World::Loading>();
  // No callback is set yet, so this load must not be reported later, even though it finishes while
  // one is set.
  Benchmarker::LoadBundleObserver::ObserveAsyncBundleLoad(load, "unheard");
  engine::onJobDone = [](engine::Job job, const std::string& name, double) {
    if (job == engine::Job::Bundle || job == engine::Job::Work) jobs.push_back(name);
  };
  Benchmarker::LoadBundleObserver::ObserveAsyncBundleLoad(load, "a");
  Benchmarker::BackgroundWorkObserver::HandleBackgroundWorkBegin("b", /*isBackgroundThread=*/true);
  // Frames pass, but the load is not done and the background work has not ended, so nothing may be
  // reported.
  game.RunFrames(3);
  EXPECT_TRUE(jobs.empty());
  load->isDone = true;
  // Completion of a load is noticed by a later frame, while background work is reported by its own
  // end call.
  game.RunFrames(1);
  Benchmarker::BackgroundWorkObserver::HandleBackgroundWorkEnd("b", /*isBackgroundThread=*/true);
  engine::onJobDone = nullptr;
  EXPECT_EQ(jobs, (std::vector<std::string>{"a, awaited", "b"}));
}

TEST(BenchmarkerTest, AnyValueThatContainsYTOr1SwitchesItOn) {
  using Benchmarker::Benchmarker;
  // "not" contains a t and therefore switches it on, too. Upper case counts as well, as "Y" shows.
  for (const char* on : {"yes", "true", "1", "Y", "not"}) EXPECT_TRUE(Benchmarker::IsActive(on)) << on;
  for (const char* off : {"no", "off", "0", ""}) EXPECT_FALSE(Benchmarker::IsActive(off)) << off;
  EXPECT_FALSE(Benchmarker::IsActive(nullptr));
}

}  // namespace
}  // namespace Vardel::Gorvane
