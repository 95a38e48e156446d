#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/devtools/automation/GorvaneRecorder.h"
#include "client/devtools/automation/GorvaneTestRunner.h"
#include "client/devtools/automation/TargetFinder.h"

namespace Vardel::Gorvane {

// The classes that record and play tests. To use a derived class, set it before a tool opens:
// `GorvaneServiceConfig::RecorderType = GorvaneServiceConfig::Add<MyRecorder>;`
struct GorvaneServiceConfig {
  template <class Recorder>
  static GorvaneRecorder* Add(engine::SceneObject& owner) {
    return owner.Add<Recorder>();
  }
  template <class Finder>
  static std::unique_ptr<TargetFinder> Find() {
    return std::make_unique<Finder>();
  }
  template <class Runner>
  static std::unique_ptr<GorvaneTestRunner> Run(engine::Driver& driver, std::string folder) {
    return std::make_unique<Runner>(driver, std::move(folder));
  }

  static inline auto RecorderType = Add<GorvaneRecorder>;
  static inline auto TargetFinderType = Find<TargetFinder>;
  static inline auto TestRunnerType = Run<GorvaneTestRunner>;
};

// ---- Variants for the toolkit's widgets

// Adds nothing, because its base class already supports these widgets.
struct GorvaneRecorderWidgets : GorvaneRecorder {};
// Adds nothing, because its base class already supports these widgets.
struct TargetFinderWidgets : TargetFinder {};
// Adds nothing, because its base class already supports these widgets.
struct GorvaneTestRunnerWidgets : GorvaneTestRunner {
  using GorvaneTestRunner::GorvaneTestRunner;
};

// Add this to a scene to make tests use the variants for the toolkit's widgets.
struct GorvaneWidgetConfig : engine::Component {
  static void Init();
  void OnCreate() override { Init(); }
};

}  // namespace Vardel::Gorvane
