#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/devtools/automation/GorvaneTest.h"
#include "client/devtools/automation/TestResults.h"
#include "engine/app/Driver.h"

namespace Vardel::Gorvane {

// Plays the tests of a folder one after the other, in one game.
class GorvaneTestRunner {
 public:
  GorvaneTestRunner(engine::Driver& driver, std::string folder) : driver_(driver), folder_(std::move(folder)) {}
  virtual ~GorvaneTestRunner() = default;

  static inline Hux::Action<GorvaneTest&, GorvaneCommand&, int> OnTestFailure;  // and which step it was, from 0 on
  static inline Hux::Action<GorvaneTest&> OnTestSuccess;
  Hux::Action<> OnTestFinished;
  float secondsBetweenActions = 0;  // so that somebody can watch

  bool Run(const std::string& name, const std::string& parentName = {});
  std::string Play(GorvaneTest& test);  // what went wrong, or nothing
  const std::vector<TestResultSummary>& Summaries() const { return summaries_; }

 protected:
  // For who derives from it: what the next step does. Objects are null where it bears no path to one.
  virtual void NotifyUserInteracted() {}
  virtual void NotifyObjectClicked(engine::SceneObject*) {}
  virtual void NotifySliderChanged(engine::SceneObject*) {}
  virtual void NotifyBeginDrag(engine::SceneObject*) {}
  virtual void NotifyDrop(engine::SceneObject*, const std::string& /*cameraName*/) {}
  virtual void NotifyCheatCommand(const std::string& /*text*/) {}
  virtual void NotifyCustomSceneObjectCommand(engine::SceneObject*, const std::string& /*methodName*/) {}
  virtual void NotifyCustomMethodCommand(const std::string& /*methodName*/, const std::string& /*arguments*/) {}

 private:
  void Notify(const GorvaneCommand& command);
  bool IsCheatOver(const GorvaneCommand& command);  // false when it takes longer than the step may

  engine::Driver& driver_;
  const std::string folder_;
  std::vector<std::string> running_;  // one within the other
  std::vector<TestResultSummary> summaries_;
};

struct AutomationRunner {
  static inline std::vector<std::shared_ptr<ITestResultsPublisher>> Publishers{
      std::make_shared<SessionSummaryPublisher>()};
  // All of the folder, by name. Returns the program's exit code.
  static int Run(engine::App& app, const std::string& folder);
};

}  // namespace Vardel::Gorvane
