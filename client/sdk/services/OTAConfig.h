#pragma once

namespace Hux::Zentro {

struct OTAConfig {};

}  // namespace Hux::Zentro
