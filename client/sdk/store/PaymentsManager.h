#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Sells what costs real money.
class PaymentsManager : public UpdatableShell {};

}  // namespace Hux::Zentro
