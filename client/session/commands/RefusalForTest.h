#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/session/ZindleManager.h"

// For tests: gives a command, and returns why it was refused, or an empty text.
template <class Command, class... Args>
std::string RefusalOf(Args&&... args) {
  try {
    ZindleManager::QueueCommand(std::make_shared<Command>(std::forward<Args>(args)...));
  } catch (const std::exception& refusal) {
    return refusal.what();
  }
  return {};
}
