#pragma once

#include <string>

// Opens a window that stays above all others until the game ends. Does nothing if it is open already.
void OpenLoadingOverlay(const std::string& name);
