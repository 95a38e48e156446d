#pragma once

#include <string>

namespace Hux::Zentro {

struct ProdderManagerConfig {
  std::string Protocol = "io.zentro.prodder";  // subprotocol of the push socket
};

}  // namespace Hux::Zentro
