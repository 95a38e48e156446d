/*
 * Gives each entry of the connection log its thread and TAG and writes it at the engine's Error
 * level; exceptions are turned into text first.
 */
#include "client/sdk/hub/net/NetLog.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Thread.h"

namespace Hux::Net {

void NetLog::Write(const std::string& text) {
  const std::string& thread = engine::ThreadName();
  // An unnamed thread yields "[unknown][Hux.Net]|E| text".
  engine::log::Write(engine::log::Level::Error,
                     fmt::format("[{}][{}]|E| {}", thread.empty() ? "unknown" : thread, TAG, text));
}

void NetLog::LogException(const std::exception_ptr& exception, bool suppressed, std::string_view message) {
  Write(fmt::format("Exception Report (Suppressed: {}) {}\n{}\n", suppressed ? "True" : "False", message,
                    engine::log::Describe(exception)));
}

}  // namespace Hux::Net
