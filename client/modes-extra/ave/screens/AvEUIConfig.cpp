#include "client/modes-extra/ave/screens/AvEUIConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(AvEUIConfig, engine::Asset);

const AvEUIConfig& AvEUIConfig::Instance() { return Settings::Of<AvEUIConfig>(); }

const AvENodeUIConfig& AvEUIConfig::GetNodeConfig(AvE::NodeType type) const {
  static const AvENodeUIConfig usual;
  const auto place = static_cast<std::size_t>(type);
  return place < NodeConfigs.size() ? NodeConfigs[place] : usual;
}
