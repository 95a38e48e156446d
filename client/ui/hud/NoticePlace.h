#pragma once

#include "engine/core/Math.h"

namespace Hux {
class Window;
}

// Notices that appear by themselves. A new one replaces the last one of its kind, but a text only replaces one that was
// wanted at the same position.
enum class NoticeKind { Toast, Text, Panel };

// Returns the position for the center of a notice, and reserves it for `seconds`. This is `wanted`, or the first
// position below it that covers no other notice, no title of a window and nothing that the player may want to tap.
// Coordinates are those of the ScreenRatioManager.
engine::Vector2 FindNoticePlace(NoticeKind kind, engine::Vector2 wanted, engine::Vector2 size, float seconds);

// Returns the topmost open modal or popup, or null. When it changes, a notice needs a new position.
const Hux::Window* WindowBehindNotices();
