#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/devtools/automation/GorvaneTest.h"
#include "client/devtools/automation/TestResults.h"
#include "engine/app/Driver.h"

namespace Vardel::Gorvane {

// Plays the tests of a folder one after the other, in one game. Derived classes can override the Notify... functions,
// which are called before each step. They receive null if the step's object cannot be found.
class GorvaneTestRunner {
 public:
  GorvaneTestRunner(engine::Driver& driver, std::string folder) : driver_(driver), folder_(std::move(folder)) {}
  virtual ~GorvaneTestRunner() = default;

  static inline Hux::Action<GorvaneTest&, GorvaneCommand&, int> OnTestFailure;  // receives the index of the failed step
  static inline Hux::Action<GorvaneTest&> OnTestSuccess;
  Hux::Action<> OnTestFinished;
  float secondsBetweenActions = 0;  // slows the test down so that people can watch

  bool Run(const std::string& name, const std::string& parentName = {});
  std::string Play(GorvaneTest& test);  // returns an error message; empty on success
  const std::vector<TestResultSummary>& Summaries() const { return summaries_; }

 protected:
  // ---- Hooks for derived classes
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
  bool IsCheatOver(const GorvaneCommand& command);  // waits for a cheat to finish; false if it exceeds the timeout

  engine::Driver& driver_;
  const std::string folder_;
  std::vector<std::string> running_;  // names of running tests, the outermost first
  std::vector<TestResultSummary> summaries_;
};

struct AutomationRunner {
  static inline std::vector<std::shared_ptr<ITestResultsPublisher>> Publishers{
      std::make_shared<SessionSummaryPublisher>()};
  // Plays all tests of the folder, sorted by name. Returns the program's exit code.
  static int Run(engine::App& app, const std::string& folder);
};

}  // namespace Vardel::Gorvane
