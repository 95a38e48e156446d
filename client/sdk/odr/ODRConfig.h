#pragma once

namespace Hux::Zentro {

struct ODRConfig {};

}  // namespace Hux::Zentro
