#pragma once

namespace Hux::Zentro {

struct AnnouncementConfig {};

}  // namespace Hux::Zentro
