#pragma once

#include <string>

#include "client/session/LocalPlayerUtils.h"

// True if the player has not seen this yet. Marks it as seen.
inline bool IsNews(const std::string& mark) {
  if (LocalPlayerUtils::HasSeen(mark)) return false;
  LocalPlayerUtils::MarkSeen(mark);
  return true;
}
