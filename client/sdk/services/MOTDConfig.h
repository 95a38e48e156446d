#pragma once

namespace Hux::Zentro {

struct MOTDConfig {};

}  // namespace Hux::Zentro
