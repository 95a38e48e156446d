#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the offers made to this player. The global OffersManager shows them.
class OffersManager : public SubSystemShell {};

}  // namespace Hux::Zentro
