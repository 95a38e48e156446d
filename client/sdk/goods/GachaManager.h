#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

struct GachaBox;

// Holds the boxes of chance, and the tokens that open them.
class GachaManager : public AutoRefreshingShell {
 public:
  GachaManager() : AutoRefreshingShell("gacha", 8) {}
  std::shared_ptr<const GachaBox> GetBox(std::string_view /*id*/) const { return nullptr; }  // there are none yet
  std::int32_t GetTokenCount(std::string_view /*token*/) const { return 0; }  // of all tokens, for an empty id
  std::int32_t GetFragmentCount(std::string_view /*token*/) const { return 0; }
  // Empty for what it has no box for.
  std::string GetTokenTexture(std::string_view /*token*/) const { return {}; }
  std::string GetTokenLabel(std::string_view /*token*/) const { return {}; }
  std::string GetFragmentTexture(std::string_view /*token*/) const { return {}; }
  std::string GetFragmentLabel(std::string_view /*token*/) const { return {}; }
};

}  // namespace Hux::Zentro
