#pragma once

namespace Hux::Zentro {

struct MessageConfig {};

}  // namespace Hux::Zentro
