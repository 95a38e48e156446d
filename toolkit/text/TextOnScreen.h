#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

namespace toolkit {

// Returns where on the screen, in pixels, a label shows exactly this text, apart from markup and line breaks. With
// `isTouchable`, a touch there must reach the label or the control that it belongs to.
std::optional<engine::Vector2> FindTextOnScreen(std::string_view text, bool isTouchable);

class Label;
std::string TextOnScreen(Label& label);  // empty if the label is hidden or too faint to read

}  // namespace toolkit
