#pragma once

namespace standins {

class Call;

// A developer chooses in the client how a new player begins, and it says so when it first asks for his account.
void BeginAsAsked(Call& call);

}  // namespace standins
