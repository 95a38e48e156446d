#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Holds the stores whose goods the backend picks anew now and then.
class StoreManager : public Hux::Zentro::UpdatableShell {};
