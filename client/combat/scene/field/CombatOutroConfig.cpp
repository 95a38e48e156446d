#include "client/combat/scene/field/CombatOutroConfig.h"

#include "engine/core/Class.h"

REGISTER_CLASS(CombatOutroConfig, engine::Asset);
