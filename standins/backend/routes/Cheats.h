#pragma once

#include "standins/backend/Backend.h"

namespace standins {

// The effect of a command that only developers may give: DoCommand<AsDeveloper<ClearInventory>>.
template <void (*effect)(Call&, const engine::Json&)>
void AsDeveloper(Call& call, const engine::Json& command) {
  if (!call.backend.Settings().allowsCheats) return call.Refuse();
  effect(call, command);
}

}  // namespace standins
