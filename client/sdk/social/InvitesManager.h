#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds invitations and requests for help, sent and received.
class InvitesManager : public UpdatableShell {};

}  // namespace Hux::Zentro
