#include "client/ui/hud/SectorHUDConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(SectorHUDConfig, engine::Asset);

const SectorHUDConfig& SectorHUDConfig::Instance() {
  static engine::Held<SectorHUDConfig> config;
  if (!config) config = engine::resources::Load<SectorHUDConfig>("Config/ScriptableObjects/SectorHUDConfig");
  if (!config) config = engine::MakeAsset<SectorHUDConfig>();
  return *config;
}
