#pragma once

#include <vector>

#include "client/sdk/goods/RedeemerItem.h"

namespace Hux::Zentro {

// A box of chance, with all that may be in it.
struct GachaBox {
  std::vector<RedeemerItem> PossiblePrizes;
};

}  // namespace Hux::Zentro
