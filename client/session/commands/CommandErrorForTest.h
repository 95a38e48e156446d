#pragma once

#include <exception>
#include <memory>
#include <string>
#include <utility>

#include "client/session/ZindleManager.h"

// For tests: queues a command, and returns the message of the exception that it throws, or an empty string.
template <class Command, class... Args>
std::string QueueAndGetError(Args&&... args) {
  try {
    ZindleManager::QueueCommand(std::make_shared<Command>(std::forward<Args>(args)...));
  } catch (const std::exception& error) {
    return error.what();
  }
  return {};
}
