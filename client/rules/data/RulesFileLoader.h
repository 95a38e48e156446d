#pragma once

#include <string>

#include "client/kernel/WylPlatformUtils.h"

struct RulesFileLoader {
  // Returns the folder of all downloaded data files, whichever data set they belong to.
  static std::string GetRootConfigPath() { return WylCommon::WylPlatformUtils::GetGameRulesConfigDir(); }
};
