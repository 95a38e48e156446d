#pragma once

#include <string>
#include <string_view>

// Returns the text for the player when the backend refuses something. `error` is a text, a text id, or a code such as
// "no_right". A text whose id is `idPrefix` followed by the error is preferred, if there is one.
std::string RefusalText(const std::string& error, std::string_view idPrefix = {});
void ShowRefusal(const std::string& error);  // shows the text for `error` in a window
