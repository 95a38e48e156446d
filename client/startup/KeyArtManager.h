#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Finds promotional pictures by their tags.
class KeyArtManager : public Hux::Zentro::UpdatableShell {};
