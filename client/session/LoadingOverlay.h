#pragma once

#include <string>

// Opens a window that stays above the others until the game ends; once.
void OpenLoadingOverlay(const std::string& name);
