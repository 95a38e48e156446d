#pragma once

#include "client/rules/PlayerFacts.h"

// Returns the local player's facts, for rules that the backend applies as well. Before the login they are empty. Main
// thread only.
const PlayerFacts& LocalPlayer();
