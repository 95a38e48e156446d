#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds trees of skills, and how far the player has come in them.
class SkillTreesManager : public AutoRefreshingShell {
 public:
  SkillTreesManager() : AutoRefreshingShell("skilltrees", 1) {}
};

}  // namespace Hux::Zentro
