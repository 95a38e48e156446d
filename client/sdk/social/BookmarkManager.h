#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the places on the map that the player or the alliance has marked.
class BookmarkManager : public SubSystemShell {};

}  // namespace Hux::Zentro
