#pragma once

namespace Hux::Zentro {

struct SkillTreesConfig {
  bool Enabled = false;  // whether there is a SkillTreesManager
};

}  // namespace Hux::Zentro
