#pragma once

namespace standins {

class Call;

// Starts a new player as a developer has chosen in the client, which sends the choices with its first request for the
// account.
void ApplyDeveloperChoices(Call& call);

}  // namespace standins
