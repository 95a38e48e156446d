#pragma once

#include <string_view>

#include "client/sdk/hub/ManagerShell.h"

// Holds the runs of the mode that the members of an alliance play together.
class AvEManager : public Hux::Zentro::UpdatableShell {
 public:
  bool IsCommanderInAnyAvE(std::string_view /*commanderId*/) const { return false; }
};
