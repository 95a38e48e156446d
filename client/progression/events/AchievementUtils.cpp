#include "client/progression/events/AchievementUtils.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"

AchievementUtils::GoTo AchievementUtils::ParseGamestatGoTo(std::string_view token) {
  GoTo way;
  if (token.find('|') != token.npos) way.type = engine::TakeUntil('|', token);
  way.item = engine::TakeUntil('|', token);
  if (token.empty()) return way;
  const std::string_view level = engine::TakeUntil('|', token);
  way.level = engine::TextToInteger(level).value_or(-1);
  if (way.level == -1) engine::log::Warning("No level on the way to {}: {}", way.item, level);
  return way;
}
