#pragma once

#include "engine/core/Math.h"

namespace Hux {
class Window;
}

// Returns the position for the center of a message that appears by itself. This is `wanted`, or the first position
// below it that covers no title of a window and nothing that the player may want to tap. Uses the coordinates of the
// ScreenRatioManager.
engine::Vector2 FindNoticePosition(engine::Vector2 wanted, engine::Vector2 size);

// Returns the topmost open modal or popup, or null. When it changes, messages need a new position.
const Hux::Window* WindowBehindNotices();
