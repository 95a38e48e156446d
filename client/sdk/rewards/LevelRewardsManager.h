#pragma once

#include <cstdint>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the player's level, and the rewards of those just reached.
class LevelRewardsManager : public UpdatableShell {
 public:
  std::int32_t Level = 0;

  void Connect() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void TakeLevel(const Json& data);
};

}  // namespace Hux::Zentro
