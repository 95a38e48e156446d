#pragma once

#include <atomic>
#include <exception>
#include <initializer_list>
#include <string>
#include <string_view>

#include "client/kernel/TypedIds.h"
#include "engine/core/Format.h"
#include "engine/core/TypeName.h"

namespace WylCommon {

enum enWylLogSeverity : int {
  WYLLOG_Unknown = -1,
  WYLLOG_Verbose = 0,
  WYLLOG_Debug = 1,
  WYLLOG_Info = 2,
  WYLLOG_Warn = 3,
  WYLLOG_Error = 4,
  WYLLOG_MAX = 5,
};

// The logger of one class, named after the class's full name. Get it once and keep the reference: loggers live until
// the process ends, and can be used from any thread. Only errors are ever written; calls with lower severities cost
// nothing.
class WylLogger {
 public:
  static WylLogger& GetLogger(std::string_view name);
  template <class T>
  static WylLogger& GetLogger() {
    return GetLogger(engine::TypeName<T>());
  }

  WylLogger(std::string_view name, int severity);

  const std::string& GetName() const { return strLabel; }
  Wyl::CCDT::WylLoggerId GetId() const { return idLogger; }
  int GetSeverityThreshold() const { return severity; }
  void SetSeverityThreshold(int sev);  // if the global threshold is forced, applies that one instead
  bool SeverityAllowed(int sev) const;

  bool IsTraceEnabled() const { return false; }
  bool IsDebugEnabled() const { return false; }
  bool IsInfoEnabled() const { return false; }
  bool IsWarnEnabled() const { return false; }
  bool IsErrorEnabled() const { return SeverityAllowed(WYLLOG_Error); }
  bool IsReportExceptionEnabled() const { return IsErrorEnabled(); }

  template <class... Args>
  void Trace(std::string_view, const Args&...) {}
  template <class... Args>
  void Debug(std::string_view, const Args&...) {}
  template <class... Args>
  void Info(std::string_view, const Args&...) {}
  template <class... Args>
  void Warn(std::string_view, const Args&...) {}

  // Without arguments the message is logged verbatim; with arguments it is a format string for engine::Format.
  void Error(std::string_view message);
  template <class... Args>
  void Error(std::string_view message, const Args&... args) {
    if (IsErrorEnabled()) Error(FormatMessage(message, {engine::Printable(args)...}));
  }

  // Logs an exception, and notifies the crash reporter. Call it in a catch block:
  // log.ReportException(std::current_exception(), true, "Shouting"). `suppressed` tells readers of the log whether the
  // work continues.
  void ReportException(const std::exception_ptr& exception, bool suppressed, std::string_view message);

  // LogMsg, LogWarn and LogErr write the text alone, without thread, class and severity.
  static void LogMsg(std::string text);
  static void LogWarn(std::string text);
  static void LogErr(std::string text);

  // "(thread)[...........Class]|E|: message"
  std::string ComposeFullString(int sev, std::string_view message) const;
  std::string ToString() const;

 private:
  static std::string FormatMessage(std::string_view message, std::initializer_list<engine::Printable> args);

  const std::string strLabel;
  const std::string strLabelPadded;
  const Wyl::CCDT::WylLoggerId idLogger;
  std::atomic<int> severity;
};

}  // namespace WylCommon
