#include <gtest/gtest.h>

#include "client/devtools/automation/CustomCommandRegistry.h"
#include "client/devtools/automation/GorvaneEditCommandPanel.h"
#include "client/devtools/automation/GorvaneRunMetricSet.h"
#include "client/devtools/automation/Targets.h"
#include "client/devtools/automation/TestResults.h"
#include "client/devtools/benchmarker/Benchmarker.h"
#include "engine/app/Driver.h"

namespace Vardel::Gorvane {
namespace {

TEST(AutomationTest, AScriptBecomesStepsAndTheSameScript) {
  const std::string script =
      "within 30\nchoose Next\ntouch UpgradeBar\ntry tap 10 20\nwithin 5\ntype Reed\nkey Escape\ncheat grant wood 5\n";
  GorvaneTest test = GorvaneTest::FromScript("a", "# a comment\n" + script);
  ASSERT_EQ(test.Commands().size(), 6u);
  EXPECT_EQ(test.Commands()[0]->TargetDisplayName(), "Text \"Next\"");
  EXPECT_FALSE(test.Commands()[2]->_isRequired);
  EXPECT_EQ(test.Commands()[4]->CommandName(), "Invoke key");
  EXPECT_EQ(test.ToScript(), script);
}

TEST(AutomationTest, StepsOfNoKindAreLeftOut) {
  GorvaneTest test;
  test._serializedCommands.resize(2);
  test._serializedCommands[1]._commandType = GorvaneCommandType::CustomMethodCommand;
  test._serializedCommands[1]._commandData = "Tap";
  test._serializedCommands[1]._timeout = 2.25f;
  ASSERT_EQ(test.Commands().size(), 1u);
  EXPECT_EQ(test.Commands()[0]->CommandName(), "Invoke Invoke");
  EXPECT_EQ(test.Commands()[0]->Timeout(), 2.2f);
  EXPECT_EQ(ToTenths(2.75f), 2.8f);
}

TEST(AutomationTest, RandomTextIsTheSameWhereverItStands) {
  PopulateWidgetInputFieldCommand command;
  command._commandData = "{Random:3}x{Random:3}{Random:99999999999}";
  const std::string text = command.GetTextToPopulate();
  EXPECT_EQ(text.substr(0, 3), text.substr(4, 3));
  EXPECT_EQ(text.substr(7), "{Random:99999999999}");
}

TEST(AutomationTest, PathsLeadToTheObjectAmongThoseOfItsName) {
  engine::Headless game;
  auto* canvas = engine::SceneObject::Create("Canvas");
  auto* first = engine::SceneObject::Create("Button", canvas);
  auto* second = engine::SceneObject::Create("Button", canvas);
  const HierarchyPath path(*second);
  EXPECT_EQ(path.ToString(), "Canvas:0/Button:1");
  EXPECT_EQ(path.Find(), second);
  EXPECT_FALSE(path.IsSameTarget(nullptr));
  engine::DestroyNow(first);
  EXPECT_EQ(path.Find(), nullptr);
}

TEST(AutomationTest, CheatsAreFoundInAnyCaseAndFormOfWriting) {
  CustomCommandRegistry::Arguments heard;
  CustomCommandRegistry::RegisterCommand("GiVe", [&](const auto& arguments) { heard = arguments; });
  EXPECT_TRUE(CustomCommandRegistry::TryToExecuteCommand("  Give    xp  10 "));
  EXPECT_EQ(heard, (CustomCommandRegistry::Arguments{"xp", "10"}));
  CustomCommandRegistry::RegisterCommand("give", [](const auto&) { throw std::runtime_error("no"); });
  EXPECT_FALSE(CustomCommandRegistry::TryToExecuteCommand("give"));
  EXPECT_FALSE(CustomCommandRegistry::TryToExecuteCommand("take"));
}

TEST(AutomationTest, ThePanelGoesThroughStepsAndLosesThem) {
  engine::Headless game;
  auto* panel = engine::SceneObject::Create("Panel")->Add<GorvaneEditCommandPanel>();
  panel->Show(std::make_shared<GorvaneTest>(GorvaneTest::FromScript("a", "choose A\nchoose B\n")));
  panel->NextCommand();
  panel->NextCommand();
  EXPECT_EQ(panel->Label(), "Command 2 of 2: Click Labeled Object Text \"B\"");
  panel->DeleteCommand();
  EXPECT_FALSE(panel->HasNext() || panel->HasPrevious());
  panel->DeleteCommand();
  panel->DeleteCommand();
  EXPECT_EQ(panel->CurrentCommand(), nullptr);
}

TEST(AutomationTest, ResultsOfPartsAreIndented) {
  TestResultSummary summary{.TestName = "a", .NumberOfSuccesses = 3, .NumberOfFailures = 1, .SummaryMessage = {}, .ParentName = {}};
  EXPECT_EQ(summary.ToString(), "a 3/4 (75 %) passed\n");
  summary.ParentName = "b";
  summary.SummaryMessage = "why";
  EXPECT_EQ(summary.ToString(), "\ta 3/4 (75 %) passed\n\t\twhy\n");
}

TEST(AutomationTest, ALaterRunGoesOnWithWhatTheOneBeforeHasMeasured) {
  GorvaneRunMetricSet before{.runId = "a", .metricName = "fps", .clientId = {}, .sampleTimes = {1, 2, 0, 5}, .sampleValues = {60, 59}};
  GorvaneRunMetricSet now{.runId = "a", .metricName = "fps", .clientId = {}, .sampleTimes = {1, 0}, .sampleValues = {58}};
  now.Merge(before, 10);
  EXPECT_EQ(now.sampleTimes, (std::vector<float>{1, 2, 11, 0}));
  EXPECT_EQ(now.sampleValues, (std::vector<float>{60, 59, 58}));
  now.Save();
  EXPECT_EQ(GorvaneRunMetricSet::Load()->ToString(), now.ToString());
}

TEST(BenchmarkerTest, IsSwitchedOnByAnyYes) {
  using Benchmarker::Benchmarker;
  for (const char* on : {"yes", "true", "1", "Y", "not"}) EXPECT_TRUE(Benchmarker::IsActive(on)) << on;
  for (const char* off : {"no", "off", "0", ""}) EXPECT_FALSE(Benchmarker::IsActive(off)) << off;
  EXPECT_FALSE(Benchmarker::IsActive(nullptr));
}

}  // namespace
}  // namespace Vardel::Gorvane
