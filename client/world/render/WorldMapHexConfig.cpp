/*
 * Makes a weighted random choice among templates, scaled to the sum of the weights that are in
 * play.
 */
#include "client/world/render/WorldMapHexConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(WorldMapHexConfig, engine::Asset);

const WorldMapHexConfig& WorldMapHexConfig::Instance() { return Settings::Of<WorldMapHexConfig>(); }

std::size_t WorldMapHexConfig::Choose(std::size_t templates, float randomFraction) const {
  const auto frequency = [&](std::size_t i) {
    return i == 0 ? jungTopperAFrequency : i == 1 ? jungTopperBFrequency : jungTopperCFrequency;
  };
  float total = 0;
  for (std::size_t i = 0; i < templates; ++i) total += frequency(i);
  // With three templates and the default frequencies, a fraction of 0.6 leaves 0.6; taking off 0.5
  // leaves 0.1, which is below 0.2, so index 1 is chosen.
  float left = randomFraction * total;
  std::size_t chosenIndex = 0;
  while (chosenIndex + 1 < templates && left >= frequency(chosenIndex)) left -= frequency(chosenIndex++);
  return chosenIndex;
}
