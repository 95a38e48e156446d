#pragma once

#include <string>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

struct OffersConfig {
  Action<const std::string&> JumpToOffer;  // shows the offer of this name; used for links
};

}  // namespace Hux::Zentro
