#pragma once

namespace WylApp {

// Begins what needs the player and the rules, in this order. Whoever adds such a service adds its line. It runs in
// every start, so each line bears being called again.
void PrepareGameContext();

}  // namespace WylApp
