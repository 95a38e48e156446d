#include "client/modes-extra/ave/screens/AvEUIConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(AvEUIConfig, engine::Asset);

const AvEUIConfig& AvEUIConfig::Instance() {
  static engine::Held<AvEUIConfig> config;
  static const AvEUIConfig usual;
  if (!config) config = engine::resources::Load<AvEUIConfig>("Config/ScriptableObjects/AvEUIConfig");
  return config ? *config : usual;
}

const AvENodeUIConfig& AvEUIConfig::GetNodeConfig(AvE::NodeType type) const {
  static const AvENodeUIConfig usual;
  const auto place = static_cast<std::size_t>(type);
  return place < NodeConfigs.size() ? NodeConfigs[place] : usual;
}
