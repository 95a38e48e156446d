#pragma once

namespace Hux::Zentro {

struct NotificationConfig {};

}  // namespace Hux::Zentro
