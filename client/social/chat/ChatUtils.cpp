#include "client/social/chat/ChatUtils.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/session/TimeUtils.h"

using Hux::Localizer;

std::string ChatUtils::GetRelativeTimestamp(std::int64_t ts) {
  constexpr std::int64_t kJustNowSeconds = 30;
  const std::int64_t age = Hux::Time::NowMS() / 1000 - ts;
  if (age < 0) return Localizer::Substitute("ID_LOG_TIMEOUT", "time", TimeUtils::GameFormatSeconds(-age));
  if (age < kJustNowSeconds) return Localizer::GetString("ID_JUSTNOW");
  return Localizer::Substitute("ID_AGE_ELAPSED", "duration", TimeUtils::GameFormatSeconds(age));
}
