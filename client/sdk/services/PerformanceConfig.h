#pragma once

namespace Hux::Zentro {

struct PerformanceConfig {};

}  // namespace Hux::Zentro
