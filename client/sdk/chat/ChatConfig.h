#pragma once

namespace Hux::Zentro {

struct ChatConfig {};

}  // namespace Hux::Zentro
