#pragma once

#include <string>
#include <string_view>

// What the player reads when the backend refuses something. `error` is a text, its identifier, or a word such as
// "no_right". Of an identifier that is `own` and the error the text comes first, where there is one.
std::string RefusalText(const std::string& error, std::string_view own = {});
void ShowRefusal(const std::string& error);  // that text, in a window
