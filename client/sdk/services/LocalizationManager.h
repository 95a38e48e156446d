#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Puts texts that the backend has changed in place of those that ship with the game.
class LocalizationManager : public SubSystemShell {};

}  // namespace Hux::Zentro
