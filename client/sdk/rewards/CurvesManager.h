#pragma once

#include <string>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Computes values, such as prices, on curves that the backend names.
class CurvesManager : public SubSystemShell {
 public:
  std::string Name() const override { return "curves"; }
};

}  // namespace Hux::Zentro
