#include "client/combat/scene/field/CombatGrid.h"

REGISTER_CLASS(CombatGrid, engine::Component);
