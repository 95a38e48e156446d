/*
 * Remembers the latest color set to be created; without one, callers get a default set, never
 * null.
 */
#include "client/combat/scene/looks/CombatColors.h"

namespace config {

REGISTER_CLASS(CombatColors, engine::Component);

static engine::Ref<CombatColors> battleColors;

const CombatColors& CombatColors::Instance() {
  static const CombatColors none;
  return battleColors ? *battleColors : none;
}

void CombatColors::OnCreate() { battleColors = this; }

}  // namespace config
