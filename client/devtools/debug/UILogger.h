#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/scene/Component.h"

// Keeps the latest log messages, each with its call stack, in a text of limited length.
class UILogger : public engine::Component {
 public:
  static constexpr std::size_t logBufferSize = 6000;
  struct Buffer {
    std::string text;
    std::size_t maxCapacity = logBufferSize;
  };

  static inline engine::Ref<UILogger> Instance;  // the latest instance
  std::optional<Buffer> logBuffer;               // empty: messages are dropped
  std::int64_t lastUpdateFrame = 0;              // frame of the latest message

  void Log(const std::string& message);
  void Append(const std::string& entry);  // drops the oldest text if there is no room left
  static std::string GetCallStack();      // one "(Class) Function" per line, without the logging functions

 protected:
  void OnCreate() override { Instance = this; }
};
