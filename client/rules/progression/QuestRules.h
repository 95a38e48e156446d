#pragma once

#include <string_view>

struct QuestLog;

struct QuestRules {
  static void CountTrade(QuestLog& log, std::string_view faction);  // by the first running quest that asks for trades
};
