#include "client/combat/session/EntityDeployManager.h"

namespace WylGameplay {

void EntityDeployManager::addEntry(std::shared_ptr<WylCombatSim::DeployPreview>, const EntityConfig&, std::int32_t,
                                   std::int32_t, const engine::Vector3&) {}

}  // namespace WylGameplay
