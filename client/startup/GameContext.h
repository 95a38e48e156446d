#pragma once

namespace WylApp {

// Starts the services that need the player and the rules, in this order. New ones are added here. This runs at every
// start and restart, so each call must be repeatable.
void PrepareGameContext();

}  // namespace WylApp
