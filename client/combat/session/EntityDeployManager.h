#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/kernel/Cog.h"
#include "engine/core/Math.h"

struct EntityConfig;
namespace WylCombatSim {
class DeployPreview;
}

namespace WylGameplay {

// Keeps the previews of units that were deployed on this device until the simulation shows the units themselves.
class EntityDeployManager : public WylCommon::Cog<EntityDeployManager> {
 public:
  // The preview may be null: others deploy too.
  void addEntry(std::shared_ptr<WylCombatSim::DeployPreview> deployPreview, const EntityConfig& config,
                std::int32_t playerIdx, std::int32_t deployBarIndex, const engine::Vector3& position);
};

}  // namespace WylGameplay
