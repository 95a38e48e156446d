/*
 * Appends events with their time and frame to a list under a lock, and hands out copies of it.
 */
#include "client/combat/sim/KnobMetrics.h"

#include "client/core/runtime/Time.h"

namespace WylCombatSim {

void KnobMetrics::RecordEvent(enNotable kind, int logicFrame) {
  const std::lock_guard lock(mutex_);
  // The time is read under the lock, so entries are listed in the order in which their times were
  // read.
  listNotables.push_back({kind, Hux::Time::NowCombatMS(), logicFrame});
}

std::vector<KnobMetrics::Notable> KnobMetrics::GetNotables() const {
  const std::lock_guard lock(mutex_);
  return listNotables;
}

}  // namespace WylCombatSim
