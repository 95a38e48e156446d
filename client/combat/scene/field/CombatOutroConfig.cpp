#include "client/combat/scene/field/CombatOutroConfig.h"

REGISTER_CLASS(CombatOutroConfig, engine::Asset);
