#pragma once

namespace Hux::Zentro {

struct RateMyAppConfig {};

}  // namespace Hux::Zentro
