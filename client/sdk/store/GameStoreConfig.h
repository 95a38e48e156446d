#pragma once

namespace Hux::Zentro {

struct GameStoreConfig {};

}  // namespace Hux::Zentro
