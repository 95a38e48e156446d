#pragma once

#include <string>

// What the player copied, here or in another program.
namespace engine::clipboard {

std::string Text();
void SetText(const std::string& text);

}  // namespace engine::clipboard
