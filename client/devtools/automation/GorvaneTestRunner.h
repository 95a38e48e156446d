#pragma once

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

  static inline Hux::Action<GorvaneTest&, GorvaneCommand&, int> OnTestFailure;  // and which step it was, from 0 on
  static inline Hux::Action<GorvaneTest&> OnTestSuccess;
  Hux::Action<> OnTestFinished;

  bool Run(const std::string& name, const std::string& parentName = {});
  std::string Play(GorvaneTest& test);  // what went wrong, or nothing
  const std::vector<TestResultSummary>& Summaries() const { return summaries_; }

 private:
  engine::Driver& driver_;
  const std::string folder_;
  std::vector<std::string> running_;  // one within the other
  std::vector<TestResultSummary> summaries_;
};

struct AutomationRunner {
  // All of the folder, by name. Returns the program's exit code.
  static int Run(engine::App& app, const std::string& folder);
};

}  // namespace Vardel::Gorvane
