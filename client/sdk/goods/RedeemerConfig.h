#pragma once

#include <string>

namespace Hux::Zentro {

struct RedeemerConfig {
  std::string GachaFallbackTokenTexture = "ui_gacha/free_gagha_spin_gold";  // for tokens without a picture
};

}  // namespace Hux::Zentro
