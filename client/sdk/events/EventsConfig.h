#pragma once

namespace Hux::Zentro {

// Settings of EventsManager: none so far.
struct EventsConfig {};

}  // namespace Hux::Zentro
