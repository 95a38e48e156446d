#pragma once

namespace Hux::Zentro {

struct GachaConfig {};

}  // namespace Hux::Zentro
