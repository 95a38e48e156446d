#pragma once

#include <atomic>
#include <cstddef>
#include <deque>
#include <exception>
#include <mutex>
#include <string>
#include <string_view>

#include "client/core/runtime/Deferred.h"
#include "client/kernel/Cog.h"
#include "client/session/NetZentroFusionCog.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

// Sends this client's errors to the backend in batches, without recent repeats. What the previous run couldn't send
// goes out after the next login.
class RemoteLogger : public WylCommon::Cog<RemoteLogger>, public WylApp::IZentroStatusEarlobe {
 public:
  // Starts to send logged errors as well, and to end the game after a logged or uncaught exception. Later calls do
  // nothing.
  static void Init();

  // Any thread may call this. `args` is a table that is sent along.
  static void Log(const std::string& message, engine::Json args = {});
  template <class... Values>
  static void LogFormat(std::string_view format, const Values&... values) {
    Log(engine::Format(format, values...));
  }
  // Saves the message for the next run, because nothing can be sent without a connection.
  static void LogConnectivityError(const std::string& message);
  static void Submit();  // sends everything that is pending, in the next frame

  void ZENTROSTAT_ConnectSuccess() override;

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager&, float) override { m_deffered.Dispatch(); }

 private:
  static constexpr std::size_t RECENTS_LENGTH = 5;
  static constexpr std::string_view PREFS_KEY = "RemoteLoggerError";
  static constexpr std::string_view PREFS_KEY_CONNECTIVITY_ERROR = "RemoteLoggerConnectivityError";

  static bool IsRepeat(const std::string& key);
  static void ClearMessages();
  static void LogErrorOfLastRun(std::string_view key, std::string_view prefix);
  static void SubmitInternal();
  static void HandleLog(const engine::log::Line& line);
  [[noreturn]] static void HandleUnhandledException();

  static inline std::atomic<bool> m_initialized = false;
  static inline std::string m_device = "unknown";
  static inline Hux::Deferred m_deffered{4};  // calls to run on the main thread
  static inline engine::log::Subscription m_listening;
  static inline std::terminate_handler m_terminate = nullptr;  // the previous handler
  static inline int m_busy = 0;                                // id of the latest request

  static inline std::mutex m_recentsLock;
  static inline std::deque<std::string> m_recents;  // the latest messages, the oldest first
  static inline std::mutex m_batchLock;
  static inline engine::Json m_batch = engine::Json::List();  // messages that were not sent yet
};
