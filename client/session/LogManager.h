#pragma once

#include <memory>
#include <string_view>

#include "client/sdk/hub/ManagerShell.h"

struct CombatLogData;

// Holds the list of what happened to the player lately.
class LogManager : public Hux::Zentro::SubSystemShell {
 public:
  std::shared_ptr<const CombatLogData> GetCombatLog(std::string_view /*battleId*/) const { return nullptr; }  // null: none
};
