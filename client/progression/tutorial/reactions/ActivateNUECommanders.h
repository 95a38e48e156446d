#pragma once

#include "engine/scene/Component.h"

// Lets the commanders of the tutorial go on where a film has held them. There are none yet.
class ActivateNUECommanders : public engine::Component {};
