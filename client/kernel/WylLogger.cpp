/*
 * Turns messages into single log texts and passes them to the engine's log. An error travels from
 * the severity check through FormatMessage, if it has arguments, to ComposeFullString, which adds
 * thread, class and severity, and then to LogErr. Exceptions take the same path and also go to the
 * crash reporter. Loggers themselves are created and kept by WylLumberjack, whose global threshold
 * is consulted on each check.
 */
#include "client/kernel/WylLogger.h"

#include <array>

#include "client/core/runtime/BugsnagNox.h"
#include "client/kernel/HasherMurmur.h"
#include "client/kernel/WylLumberjack.h"
#include "engine/core/CallStack.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"

namespace WylCommon {
namespace {

// Indexed by severity, so the order must follow WYLLOG_Verbose to WYLLOG_Error.
constexpr std::array<std::string_view, WYLLOG_MAX> strzSevAbbrev = {"|V|", "|D|", "|I|", "|W|", "|E|"};
constexpr std::size_t LEN_PAD = 24;

// "WylCommon.Backman" becomes ".................Backman", so that messages line up.
std::string Padded(std::string_view name) {
  const std::size_t dot = name.rfind('.');
  const std::string part(dot == name.npos ? name : name.substr(dot));
  // Measured in UTF-16 units, since UTF-8 bytes would overstate names with other than ASCII
  // letters. ".Backman" has 8, so 16 dots go in front; a part of 24 or more is kept whole without
  // padding.
  const std::size_t length = engine::ToUtf16(part).size();
  return std::string(length < LEN_PAD ? LEN_PAD - length : 0, '.') + part;
}

}  // namespace

WylLogger& WylLogger::GetLogger(std::string_view name) { return WylLumberjack::GetLogger(name); }

WylLogger::WylLogger(std::string_view name, int severity)
    : strLabel(name), strLabelPadded(Padded(name)), idLogger(HashUtils::sGenHash(name)), severity(severity) {}

void WylLogger::SetSeverityThreshold(int sev) {
  severity = WylLumberjack::sevGlobalForce ? WylLumberjack::sevGlobal.load() : sev;
}

bool WylLogger::SeverityAllowed(int sev) const {
  // A message must pass both thresholds: with an own threshold of 0 and a global one of 4, a
  // warning (3) is still refused.
  return sev >= severity && WylLumberjack::WetBlanketAllowsLogging(sev);
}

void WylLogger::Error(std::string_view message) {
  // The overload with arguments ends here with its finished text, so braces inside an argument are
  // not parsed again.
  if (IsErrorEnabled()) LogErr(ComposeFullString(WYLLOG_Error, message));
}

// Placeholders without a number are filled in order.
std::string WylLogger::FormatMessage(std::string_view message, std::initializer_list<engine::Printable> args) {
  std::string numbered(message);
  int nextNumber = 0;
  for (std::size_t at = 0; (at = numbered.find("{}", at)) != std::string::npos;) {
    // "{} of {}" becomes "{0} of {1}". The inserted digit also splits the pair, so the next search
    // from the same position moves on to the following placeholder.
    numbered.insert(at + 1, std::to_string(nextNumber++));
  }
  try {
    return engine::FormatList(numbered, args);
  } catch (const engine::FormatError&) {
    return std::string(message);  // better an unfilled message than none
  }
}

void WylLogger::ReportException(const std::exception_ptr& exception, bool suppressed, std::string_view message) {
  // When errors are filtered out, the crash reporter is not notified either.
  if (!IsReportExceptionEnabled()) return;
  Error(fmt::format("(Suppressed: {}) {}\n{}\n{}", suppressed ? "True" : "False", message,
                    engine::log::Describe(exception), engine::CallStackOf(exception)));
  BugsnagNox::Notify(exception);
}

void WylLogger::LogMsg(std::string text) { engine::log::Write(engine::log::Level::Log, std::move(text)); }
void WylLogger::LogWarn(std::string text) { engine::log::Write(engine::log::Level::Warning, std::move(text)); }
void WylLogger::LogErr(std::string text) { engine::log::Write(engine::log::Level::Error, std::move(text)); }

std::string WylLogger::ComposeFullString(int sev, std::string_view message) const {
  const std::string& thread = engine::ThreadName();
  // The lookup with at() throws std::out_of_range for a severity outside 0 to 4, such as
  // WYLLOG_Unknown.
  return fmt::format("({})[{}]{}: {}", thread.empty() ? "unknown" : thread, strLabelPadded, strzSevAbbrev.at(sev),
                     message);
}

std::string WylLogger::ToString() const {
  return fmt::format(
      "{} instance info:\n{{"
      "\n                Name: {}"
      "\n                  ID: {}"
      "\n   Show Meta Enabled: True"
      "\n      Master Enabled: True"
      "\n  Severity Threshold: {} '{}'"
      "\n}}",
      strLabel, strLabel, idLogger.ToString(), severity.load(), WylLumberjack::SevIntToSevLabel(severity));
}

}  // namespace WylCommon
