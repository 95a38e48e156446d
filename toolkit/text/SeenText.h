#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

namespace toolkit {

// Where on the screen, in pixels, a label shows just that text, without its markup and on one line. `isTouchable` asks
// for one whose touch reaches it, or what it belongs to.
std::optional<engine::Vector2> FindSeenText(std::string_view text, bool isTouchable);

class Label;
std::string SeenTextOf(Label& label);  // empty when nobody can read it

}  // namespace toolkit
