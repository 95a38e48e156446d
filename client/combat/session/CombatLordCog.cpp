/*
 * Maps each simulation to its context through weak pointers, so that the table does not keep a
 * context alive.
 */
#include "client/combat/session/CombatLordCog.h"

#include <stdexcept>

#include "client/combat/session/CombatLordContext.h"
#include "engine/core/Find.h"

namespace WylGameplay {

void CombatLordCog::AddContext(const std::shared_ptr<CombatLordContext>& context) {
  // Entries of dead contexts go first; otherwise one left behind at the same address would make a
  // new simulation look taken.
  std::erase_if(contexts, [](const auto& entry) { return entry.second.expired(); });
  if (!contexts.emplace(context->GetSimContextKnob().get(), context).second) {
    throw std::invalid_argument("The simulation already has a CombatLordContext");
  }
}

void CombatLordCog::RemoveContext(const CombatLordContext& context) {
  contexts.erase(context.GetSimContextKnob().get());
}

std::shared_ptr<CombatLordContext> CombatLordCog::GetContextForSimKnob(
    const WylCombatSim::SimContextKnob* simKnob) const {
  const auto* found = engine::FindByKey(contexts, simKnob);
  // Null if the simulation is unknown, and also if its context has died but its entry remains.
  return found ? found->lock() : nullptr;
}

}  // namespace WylGameplay
