/*
 * Gives access to the project's automation settings through one shared asset, which is loaded on
 * first use. The other getters read it through Instance and clean up or replace empty values, so
 * callers need not check whether the asset exists.
 */
#include "client/devtools/automation/GorvaneSettings.h"

#include "client/assets/Assets.h"
#include "client/devtools/automation/AutomationConfigProvider.h"
#include "engine/app/Options.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Vardel::Gorvane {

REGISTER_CLASS(GorvaneSettings, engine::Asset);

GorvaneSettings& GorvaneSettings::Instance() {
  static engine::Ref<GorvaneSettings> instance;
  // Tried again on each call until it succeeds, because a failed load leaves the reference empty.
  if (!instance) instance = Hux::Assets::Load<GorvaneSettings>("Gorvane Project Settings");
  if (instance) return *instance;
  engine::log::Error(
      "Gorvane settings can't be loaded - an instance of the GorvaneSettings asset should be in the build's Resources "
      "folder");
  static GorvaneSettings none;
  return none;
}

std::string GorvaneSettings::CustomAuthToken() { return std::string(engine::Trim(Instance()._customAuthToken)); }

std::string GorvaneSettings::ProductName() {
  const std::string& name = Instance()._overrideProductName;
  return name.empty() ? engine::Options().title : name;
}

std::string GorvaneSettings::HalvaneUrl() {
  // A URL of nothing but spaces is trimmed to an empty one, so it also falls back to the
  // configured address.
  const std::string custom = WithTrailingSlash(Instance()._customGorvaneServicesApiRoot);
  return custom.empty() ? AutomationConfigProvider::HalvaneUrl() : custom;
}

std::string GorvaneSettings::WithTrailingSlash(const std::string& url) {
  std::string root(engine::Trim(url));
  if (!root.empty() && !root.ends_with('/')) root += '/';
  return root;
}

}  // namespace Vardel::Gorvane
