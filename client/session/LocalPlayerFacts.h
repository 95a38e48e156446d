#pragma once

#include "client/rules/PlayerFacts.h"

// The player of this device, for the rules that decide in the backend too. What he lacks before a login is empty. Main
// thread.
const PlayerFacts& LocalPlayer();
