#pragma once

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct SkillTreesConfig {
  bool Enabled = false;       // whether there is a SkillTreesManager
  Action<> JumpToSkillTrees;  // opens the skill trees when the player follows a link to them
};

}  // namespace Hux::Zentro
