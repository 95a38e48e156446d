/*
 * Reads the settings of a test run from the environment, with one lookup behind the individual
 * getters, and downloads the run's configuration in a routine that yields until the request is
 * done. No value is cached, so each call sees the variables as they are then.
 */
#include "client/devtools/automation/AutomationConfigProvider.h"

#include <cstdlib>

#include "client/devtools/automation/GorvaneSettings.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Vardel::Gorvane {

std::string AutomationConfigProvider::GetCustomTestSetting(const char* key) {
  const char* value = std::getenv(key);
  std::string text = value ? value : "";
  for (std::size_t at = 0; (at = text.find("\\ ", at)) != std::string::npos; ++at) text.erase(at, 1);
  return text;
}

std::string AutomationConfigProvider::HalvaneUrl() {
  const std::string customUrl = GetCustomTestSetting("halvaneUrl");
  return GorvaneSettings::WithTrailingSlash(customUrl.empty() ? GorvaneSettings::Instance()._defaultApiRoot
                                                              : customUrl);
}

std::int32_t AutomationConfigProvider::AutomationRunNumber() {
  // Text that is no integer counts as 0, which means that no earlier run is continued.
  return engine::TextToInteger(GetCustomTestSetting("automationRunNumber")).value_or(0);
}

engine::Routine AutomationConfigProvider::GetAutomationConfig(std::function<void(const std::string&)> handler) {
  const auto request = engine::WebRequest::Send({.url = AutomationConfigUrl()});
  co_await engine::Done(request);
  if (request->IsOk()) {
    handler(request->Text());
  } else {
    engine::log::Error("Gorvane: Failed to download automation config from [{}]: {}", request->Url(), request->Error());
  }
}

}  // namespace Vardel::Gorvane
