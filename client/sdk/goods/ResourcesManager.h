#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the player's currencies, and how those that grow by themselves do so.
class ResourcesManager : public UpdatableShell {
 public:
  std::int64_t GetAmount(std::string_view typeName) const;  // 0 of what nobody knows

  void Connect() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  std::map<std::string, std::int64_t, std::less<>> amounts_;
  Id owner_;
};

}  // namespace Hux::Zentro
