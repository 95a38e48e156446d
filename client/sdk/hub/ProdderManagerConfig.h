#pragma once

#include <string>

namespace Hux::Zentro {

struct ProdderManagerConfig {
  std::string Protocol = "io.zentro.prodder";  // what the push socket speaks
};

}  // namespace Hux::Zentro
