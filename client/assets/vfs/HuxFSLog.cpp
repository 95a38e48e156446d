/*
 * Passes messages that LogMsg has let through to the engine's log, where severities below a
 * warning share one level.
 */
#include "client/assets/vfs/HuxFSLog.h"

#include "engine/core/Log.h"

namespace Hux::FileSystem {

void HuxFSLog::Write(enSev sev, const std::string& text) {
  using engine::log::Level;
  const Level level = sev == SEV_ERR ? Level::Error : sev == SEV_WARN ? Level::Warning : Level::Log;
  engine::log::Write(level, engine::Format("[{0}]|{1}| ", TAG, strzSev[sev]) + text);
}

// The finished text goes through LogMsg without arguments, so the threshold applies, but braces in
// the exception's message aren't taken for placeholders.
void HuxFSLog::WriteException(const std::exception_ptr& ex, bool suppressed, const std::string& text) {
  LogMsg(SEV_ERR, engine::Format("Exception Report (Suppressed: {0}) ", suppressed) + text + "\n" +
                      engine::log::Describe(ex) + "\n");
}

}  // namespace Hux::FileSystem
