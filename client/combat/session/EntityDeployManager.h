#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Shows where a unit would be deployed.
class EntityDeployManager : public WylCommon::Cog<EntityDeployManager> {};

}  // namespace WylGameplay
