#pragma once

#include <cstdint>
#include <string_view>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the boxes of chance, and the tokens that open them.
class GachaManager : public AutoRefreshingShell {
 public:
  GachaManager() : AutoRefreshingShell("gacha", 8) {}
  std::int32_t GetTokenCount(std::string_view /*token*/) const { return 0; }  // of all tokens, for an empty id
};

}  // namespace Hux::Zentro
