#include "client/world/render/WorldMapHexConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(WorldMapHexConfig, engine::Asset);

const WorldMapHexConfig& WorldMapHexConfig::Instance() {
  static engine::Held<WorldMapHexConfig> config;
  if (!config) config = engine::resources::Load<WorldMapHexConfig>("Config/ScriptableObjects/WorldMapHexConfig");
  if (!config) config = engine::MakeAsset<WorldMapHexConfig>();
  return *config;
}

std::size_t WorldMapHexConfig::Choose(std::size_t templates, float share) const {
  const auto frequency = [&](std::size_t i) {
    return i == 0 ? jungTopperAFrequency : i == 1 ? jungTopperBFrequency : jungTopperCFrequency;
  };
  float all = 0;
  for (std::size_t i = 0; i < templates; ++i) all += frequency(i);
  float left = share * all;
  std::size_t chosen = 0;
  while (chosen + 1 < templates && left >= frequency(chosen)) left -= frequency(chosen++);
  return chosen;
}
