/*
 * Gives access to the shared settings asset and, within it, to the settings for each island type.
 */
#include "client/modes-extra/ave/screens/AvEUIConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(AvEUIConfig, engine::Asset);

const AvEUIConfig& AvEUIConfig::Instance() { return Settings::Of<AvEUIConfig>(); }

const AvENodeUIConfig& AvEUIConfig::GetNodeConfig(AvE::NodeType type) const {
  // Static, because callers receive a reference that must outlive this call.
  static const AvENodeUIConfig defaultConfig;
  const auto index = static_cast<std::size_t>(type);
  return index < NodeConfigs.size() ? NodeConfigs[index] : defaultConfig;
}
