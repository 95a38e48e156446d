#pragma once

#include <string>

struct CombatLiveScoreEntry;

std::string ToText(const CombatLiveScoreEntry& score);  // for logs, a line for each value
