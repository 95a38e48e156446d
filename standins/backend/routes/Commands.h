#pragma once

#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/Call.h"

namespace standins {

// What the handlers of the player's commands have in common.

// The command, which is answered with it. Null after a refusal, as it is not the player's own.
engine::Json ReadCommand(Call& call);

// Items and currencies of the player. His client hears what he has left; of other kinds the backend keeps nothing.
// False when he cannot pay all. With `buyMissing` he pays what he lacks of items in "hc".
bool Pay(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing = false);
void Give(Call& call, const std::vector<RedeemerObject>& goods);

}  // namespace standins
