#pragma once

#include "engine/core/Math.h"

// What comes by itself, and takes the place of the one of its kind that is there.
enum class NoticeKind { Toast, Text, Panel };

// Where a notice of that size stands, for so many seconds: with its middle at `wanted`, in the units of the
// ScreenRatioManager, or as far below as it takes to cover no notice of another kind, and nothing that one may want to
// tap.
engine::Vector2 FindNoticePlace(NoticeKind kind, engine::Vector2 wanted, engine::Vector2 size, float seconds);

// The window that is open there, or null. When it changes, a notice looks for its place anew.
const void* WindowBehindNotices();
