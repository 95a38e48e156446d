#include "client/army/rallies/RallySummaryConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(RallySummaryConfig, engine::Asset);

const RallySummaryConfig& RallySummaryConfig::Instance() {
  static engine::Held<RallySummaryConfig> config;
  static const RallySummaryConfig usual;
  if (!config) config = engine::resources::Load<RallySummaryConfig>("Config/ScriptableObjects/RallySummaryConfig");
  return config ? *config : usual;
}
