#pragma once

namespace Hux::Zentro {

struct EventsConfig {};

}  // namespace Hux::Zentro
