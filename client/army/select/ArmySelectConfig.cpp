#include "client/army/select/ArmySelectConfig.h"

#include <algorithm>

#include "engine/assets/Resources.h"

REGISTER_CLASS(TagInfo, engine::NoBase);
REGISTER_CLASS(ArmySelectConfig, engine::Asset);

const ArmySelectConfig* ArmySelectConfig::Instance() {
  static engine::Held<ArmySelectConfig> config;
  if (!config) config = engine::resources::Load<ArmySelectConfig>("Config/ScriptableObjects/ArmySelectConfig");
  return config.Get();
}

const TagInfo* ArmySelectConfig::GetTagInfo(std::string_view tagId) {
  if (const ArmySelectConfig* config = Instance()) {
    const auto found = std::ranges::find(config->TagInfos, tagId, &TagInfo::TagId);
    if (found != config->TagInfos.end()) return &*found;
  }
  engine::log::Error("No tag info for tagId: {}", tagId);
  return nullptr;
}

engine::Color ArmySelectConfig::GetTagColor(std::string_view tagId) {
  const TagInfo* info = GetTagInfo(tagId);
  return info ? info->BackgroundColor : engine::Color{0.5f, 0.5f, 0.5f, 1};
}
