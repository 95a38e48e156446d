/*
 * Plays test scripts and collects their results. AutomationRunner::Run passes each file name in a
 * folder to GorvaneTestRunner::Run, which reads the script, plays it and fills in a summary. Play
 * notifies the hooks before each step, carries the step out and stops at the first required step
 * that fails. A step that runs another test calls Run again on the same runner, so nested tests
 * share its list of running tests and its summaries.
 */
#include "client/devtools/automation/GorvaneTestRunner.h"

#include <ctime>
#include <filesystem>
#include <set>

#include "client/devtools/automation/CustomCommandRegistry.h"
#include "client/devtools/automation/FrameSynchMarkerVisual.h"
#include "client/devtools/automation/GorvaneServiceConfig.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/PathInside.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Directories.h"

namespace Vardel::Gorvane {

namespace fs = std::filesystem;

static constexpr float kFramesPerSecond = 60;  // assumed frame rate, to convert seconds into frames

bool GorvaneTestRunner::IsCheatOver(const GorvaneCommand& command) {
  using Interop = GorvaneCheatCommandInterop;
  if (command.CommandType() != GorvaneCommandType::CheatCommand || !Interop::WaitForCheatToFinish) return true;
  // The timeout is counted in frames, not in real time: 2 seconds are 120 frames, however long
  // these take.
  return driver_.RunUntil([] { return Interop::CheatFinished; },
                          static_cast<int>(command.Timeout() * kFramesPerSecond));
}

void GorvaneTestRunner::Notify(const GorvaneCommand& command) {
  using Type = GorvaneCommandType;
  // Looked up before the step is carried out, so the hooks see the object as the step will find
  // it.
  engine::SceneObject* object = command._targetHierarchyPath.Find();
  std::string_view arguments = command._commandData;
  if (command.IsUserInteraction()) NotifyUserInteracted();
  switch (command.CommandType()) {
    case Type::ClickElement:
    case Type::ClickTextElement:
    case Type::ClickWidget:
    case Type::ClickTextWidget: return NotifyObjectClicked(object);
    case Type::DragSlider: return NotifySliderChanged(object);
    case Type::BeginDrag: return NotifyBeginDrag(object);
    case Type::Drop: return NotifyDrop(object, command._cameraName);
    case Type::CheatCommand: return NotifyCheatCommand(command._commandData);
    case Type::CustomSceneObjectCommand: return NotifyCustomSceneObjectCommand(object, command._commandData);
    case Type::CustomMethodCommand: {
      // Needs its own statement: TakeUntil also removes the name from the arguments, and C++ does
      // not fix the order in which the arguments of a call are evaluated. "foo;a b" gives "foo"
      // and "a b".
      const std::string method(engine::TakeUntil(';', arguments));
      return NotifyCustomMethodCommand(method, std::string(arguments));
    }
    default: return;
  }
}

std::string GorvaneTestRunner::Play(GorvaneTest& test) {
  const GorvaneCommand::PlayLine playLine = driver_.MakeLinePlayer();
  for (std::size_t i = 0; i < test.Commands().size(); ++i) {
    GorvaneCommand& command = *test.Commands()[i];
    std::string error;
    Notify(command);
    // Nested tests are played by this runner instead of by Execute, without the pause for
    // onlookers before the step itself.
    if (auto* innerTest = dynamic_cast<ExecuteTestCommand*>(&command)) {
      innerTest->ParentName = test.name;
      if (!Run(innerTest->_testNameToExecute, test.name)) error = innerTest->_testNameToExecute + " has failed";
    } else {
      // 0.5 seconds between actions make 30 frames.
      driver_.RunFrames(static_cast<int>(secondsBetweenActions * kFramesPerSecond));
      error = command.Execute(playLine);
      if (error.empty() && !IsCheatOver(command)) error = "the cheat did not finish in time";
    }
    // After "try", an error is dropped and the next step follows. A nested test that failed this
    // way still keeps its own failed summary.
    if (error.empty() || !command._isRequired) continue;
    if (OnTestFailure) OnTestFailure(test, command, static_cast<int>(i));
    // People see steps counted from 1, while OnTestFailure receives the index counted from 0.
    return fmt::format("step {}, {} {}: {}", i + 1, command.CommandName(), command.TargetDisplayName(), error);
  }
  if (OnTestSuccess) OnTestSuccess(test);
  return {};
}

bool GorvaneTestRunner::Run(const std::string& name, const std::string& parentName) {
  TestResultSummary summary{.TestName = name, .SummaryMessage = {}, .ParentName = parentName};
  const std::size_t index = summaries_.size();  // this test is listed before the tests that it contains
  // Reserves the place. The finished summary is stored by index at the end, because nested tests
  // add to the vector and may move its elements, which would break a reference.
  summaries_.push_back(summary);
  const auto file = engine::PathInside(folder_, name);
  // If A runs B and B runs A, the second A fails here instead of recursing forever. The failure
  // then passes up through B to the first A, unless one of the steps is marked "try".
  if (engine::Contains(running_, name)) {
    summary.SummaryMessage = "the test contains itself";
  } else if (!file || !fs::is_regular_file(*file)) {
    summary.SummaryMessage = "test not found";
  } else {
    running_.push_back(name);
    GorvaneTest test = GorvaneTest::FromScript(name, engine::AsText(engine::ReadFile(*file)));
    summary.SummaryMessage = Play(test);
    running_.pop_back();
  }
  const bool hasPassed = summary.SummaryMessage.empty();
  ++(hasPassed ? summary.NumberOfSuccesses : summary.NumberOfFailures);
  summary.EndTime = std::time(nullptr);
  if (!hasPassed) engine::log::Error("{}: {}", name, summary.SummaryMessage);
  summaries_[index] = summary;
  if (OnTestFinished) OnTestFinished();
  return hasPassed;
}

int AutomationRunner::Run(engine::App& app, const std::string& folder) {
  std::set<std::string> names;
  std::error_code ignored;
  // If the folder cannot be opened, the error code makes the loop end at once, and the run fails
  // for lack of tests. Subfolders are not searched.
  for (const auto& entry : fs::directory_iterator(folder, ignored)) {
    if (entry.is_regular_file()) names.insert(entry.path().filename().string());
  }
  if (names.empty()) engine::log::Error("No tests found in {}", folder);
  engine::Driver driver(app);
  engine::SceneObject* object = engine::SceneObject::Create("AutomationRunner");
  // Tests may change the scene, and the marker has to outlast that.
  object->KeepAcrossScenes();
  object->Add<FrameSynchMarkerVisual>();
  const std::string error = driver.MakeLinePlayer()("until StartFrag_LaunchGameplay ends");  // cheats need a session
  if (!error.empty()) engine::log::Error("No player is logged in; running the tests anyway: {}", error);
  const auto runner = GorvaneServiceConfig::TestRunnerType(driver, folder);
  const std::string outputFile = engine::directories::Persistent() + "/tests";
  // Starts as false without tests, so that an empty folder does not pass as a success.
  bool allPassed = !names.empty();
  for (const std::string& name : names) {
    // Run adds the test's own summary before those of nested tests, so this index still points to
    // it afterwards.
    const std::size_t index = runner->Summaries().size();
    const float startTime = engine::time::Real();
    const bool hasPassed = runner->Run(name);
    // Run has already been called, so a failure does not keep the remaining tests from being
    // played.
    allPassed &= hasPassed;
    const float seconds = engine::time::Real() - startTime;
    for (const auto& publisher : Publishers) {
      if (hasPassed) {
        publisher->PublishSuccess(name, seconds, outputFile, {}, {});
      } else {
        publisher->PublishError(name, seconds, runner->Summaries()[index].SummaryMessage, outputFile, {}, {});
      }
    }
  }
  for (const auto& publisher : Publishers) publisher->Finish(runner->Summaries(), {});
  CustomArtifactRegistry::RaisePublishEvent();
  for (const TestResultSummary& summary : runner->Summaries())
    engine::log::Info("{}", engine::Trim(summary.ToString()));
  return allPassed ? 0 : 1;
}

}  // namespace Vardel::Gorvane
