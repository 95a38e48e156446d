/*
 * Switches the recorder, target finder and test runner to their widget variants once a
 * GorvaneWidgetConfig is created; the choice is static, so it outlives the component.
 */
#include "client/devtools/automation/GorvaneServiceConfig.h"

namespace Vardel::Gorvane {

REGISTER_CLASS(GorvaneWidgetConfig, engine::Component);

void GorvaneWidgetConfig::Init() {
  GorvaneServiceConfig::RecorderType = GorvaneServiceConfig::Add<GorvaneRecorderWidgets>;
  GorvaneServiceConfig::TargetFinderType = GorvaneServiceConfig::Find<TargetFinderWidgets>;
  GorvaneServiceConfig::TestRunnerType = GorvaneServiceConfig::Run<GorvaneTestRunnerWidgets>;
}

}  // namespace Vardel::Gorvane
