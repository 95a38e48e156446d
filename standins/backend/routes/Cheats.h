#pragma once

#include "standins/backend/Backend.h"

namespace standins {

// Runs the effect of a command that only developers may give, and refuses it for other players. Example:
// DoCommand<AsDeveloper<ClearInventory>>.
template <void (*effect)(Call&, const engine::Json&)>
void AsDeveloper(Call& call, const engine::Json& command) {
  if (!call.backend.Settings().allowsCheats) return call.Refuse();
  effect(call, command);
}

}  // namespace standins
