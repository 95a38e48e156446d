#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Covers the screen while modes change.
class VisualTransitionCog : public WylCommon::Cog<VisualTransitionCog> {};

}  // namespace WylGameplay
