#pragma once

#include <string>

#include "client/session/LocalPlayerUtils.h"

// Returns whether the player has not seen the content called `mark` yet, and marks it as seen.
inline bool IsNews(const std::string& mark) {
  if (LocalPlayerUtils::HasSeen(mark)) return false;
  LocalPlayerUtils::MarkSeen(mark);
  return true;
}
