#pragma once

namespace Hux::Zentro {

struct InviteManagerConfig {};

}  // namespace Hux::Zentro
