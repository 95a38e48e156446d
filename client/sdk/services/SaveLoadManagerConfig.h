#pragma once

namespace Hux::Zentro {

struct SaveLoadManagerConfig {};

}  // namespace Hux::Zentro
