#pragma once

namespace WylApp {

// Starts the services that need the player's data and the rules, one after the other. Add new ones to this function. It
// runs at every start and restart, so each of its calls must be repeatable.
void PrepareGameContext();

}  // namespace WylApp
