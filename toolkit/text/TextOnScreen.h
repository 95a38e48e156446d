#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

namespace toolkit {

// Returns the position, in pixels, of a label that shows exactly this text, apart from markup and line breaks. With
// `isTouchable`, a touch there must reach the label or its control.
std::optional<engine::Vector2> FindTextOnScreen(std::string_view text, bool isTouchable);

class Label;
std::string TextOnScreen(Label& label);  // empty if the label is hidden or too faint to read

}  // namespace toolkit
