#pragma once

#include <string>

#include "client/session/LocalPlayerUtils.h"

// Whether the player has not heard of it yet. From now on he has.
inline bool IsNews(const std::string& mark) {
  if (LocalPlayerUtils::HasSeen(mark)) return false;
  LocalPlayerUtils::MarkSeen(mark);
  return true;
}
