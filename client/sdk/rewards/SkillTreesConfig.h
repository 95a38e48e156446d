#pragma once

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct SkillTreesConfig {
  bool Enabled = false;       // whether there is a SkillTreesManager
  Action<> JumpToSkillTrees;  // shows them, where a link leads there
};

}  // namespace Hux::Zentro
