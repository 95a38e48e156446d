#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Knows the health of the commanders in the battles that the map shows.
class ParticipantStateManager : public Hux::Zentro::UpdatableShell {};
