#pragma once

namespace Hux::Zentro {

struct RedeemerConfig {};

}  // namespace Hux::Zentro
