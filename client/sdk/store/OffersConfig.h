#pragma once

namespace Hux::Zentro {

struct OffersConfig {};

}  // namespace Hux::Zentro
