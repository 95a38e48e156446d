/*
 * Collects messages and client errors and posts them to the backend in batches. Log adds an entry
 * to m_batch, and Submit defers SubmitInternal, which posts the whole batch unless an earlier post
 * is still running. Errors from the engine's log and uncaught exceptions are also written to the
 * preferences, and Init reports them in the next run. Nothing is sent before Init, which waits for
 * the first connection. Log may run on different threads, so m_recents and m_batch each have a
 * lock.
 */
#include "client/session/RemoteLogger.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <future>

#include "client/core/data/JSON.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/kernel/CogManager.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/net/WebSocket.h"
#include "client/sdk/hub/ProdderManager.h"
#include "engine/core/CallStack.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SystemInfo.h"

using engine::Json;
using Hux::Zentro::Hub;
using WylApp::NetZentroFusionCog;

namespace preferences = engine::preferences;

void RemoteLogger::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  Hux::Zentro::ProdderManager::sRemoteLogger = [](const std::string& line) { LogFormat("ProdderManager: {0}", line); };
  Hux::Net::WebSocket::sRemoteLogger = [](const std::string& line) { LogFormat("WebSocket: {0}", line); };
  mgrCogs.CogMgr_GetCog<NetZentroFusionCog>()->AttachEarlobe(*this);
}

void RemoteLogger::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<NetZentroFusionCog>()->DetachEarlobe(*this);
  // Drops entries that were not sent yet.
  ClearMessages();
  // If Init never ran, there is no log listener or terminate handler to undo.
  if (!m_initialized.exchange(false)) return;
  m_listening = {};
  std::set_terminate(m_terminate);
  m_deffered.Dispose();
  m_busy = 0;
}

// Init does its work once, so on later connections only Submit matters: it sends what has gathered
// in the meantime.
void RemoteLogger::ZENTROSTAT_ConnectSuccess() {
  Init();
  Submit();
}

void RemoteLogger::Init() {
  if (m_initialized) return;
  m_device = engine::SystemInfo::Get().model;
  // For example, "A B,1" becomes "A_B_1".
  for (char& character : m_device) {
    if (character == ',' || character == ' ') character = '_';
  }
  m_terminate = std::set_terminate(HandleUnhandledException);
  m_listening = engine::log::Listen(HandleLog);
  // Must be set before the calls below, because Submit does nothing while it is false.
  m_initialized = true;
  LogErrorOfLastRun(PREFS_KEY, "PrefsError: ");
  LogErrorOfLastRun(PREFS_KEY_CONNECTIVITY_ERROR, "LastConnectivityError: ");
  Submit();
}

void RemoteLogger::LogErrorOfLastRun(std::string_view key, std::string_view prefix) {
  const std::string error = preferences::Text(key);
  if (!error.empty()) Log(std::string(prefix) + error, Json::Table({{"type", "error"}}));
  // Deleted once it is logged, so an error is reported in one run only.
  preferences::Delete(key);
}

// Stored rather than logged; Init reports it in the next run, after a connection was made.
void RemoteLogger::LogConnectivityError(const std::string& message) {
  preferences::SetText(PREFS_KEY_CONNECTIVITY_ERROR, message);
}

// ---- Messages

void RemoteLogger::ClearMessages() {
  // Takes both locks in one step, which can't deadlock. IsRepeat and Log each hold just one of
  // them at a time.
  const std::scoped_lock lock(m_recentsLock, m_batchLock);
  m_recents.clear();
  m_batch = Json::List();
}

// Remembers the latest keys, and moves a repeated one to the end, so a message that keeps coming
// stays suppressed. If the limit were 3, then A, B, C followed by A gives B, C, A, and a new D
// pushes out B.
bool RemoteLogger::IsRepeat(const std::string& key) {
  const std::lock_guard lock(m_recentsLock);
  const auto found = std::ranges::find(m_recents, key);
  const bool isRepeat = found != m_recents.end();
  if (isRepeat) m_recents.erase(found);
  m_recents.push_back(key);
  if (m_recents.size() > RECENTS_LENGTH) m_recents.pop_front();
  return isRepeat;
}

void RemoteLogger::Log(const std::string& message, Json args) {
  std::string key = "[NoxLogger] " + message;
  if (args.IsTable()) key += " args=" + Hux::JSON::Stringify(args);
  // The key is built from the caller's arguments, before the platform and device are added. Equal
  // text with different arguments is therefore not a repeat.
  if (IsRepeat(key)) return;
  if (!args.IsTable()) args = Json::Table();
  args.Set("platform", "android");
  args.Set("device", m_device);
  {
    const std::lock_guard lock(m_batchLock);
    m_batch.Append(Json::Table({{"message", message}, {"args", args}}));
  }
  Submit();
}

void RemoteLogger::Submit() {
  if (m_initialized) m_deffered.Defer(SubmitInternal);
}

void RemoteLogger::SubmitInternal() {
  const Hub* hub = Hub::Instance();
  // One post at a time. Entries that arrive meanwhile stay in m_batch, and the reply to the
  // running post calls Submit for them.
  if (!hub || (m_busy && !hub->ApiEndPoint()->IsDone(m_busy))) return;
  Json batch = Json::List();
  {
    const std::lock_guard lock(m_batchLock);
    if (m_batch.Size() == 0) return;
    // Swapped under the lock, so each entry goes into exactly one batch, and the request is built
    // without blocking Log.
    std::swap(batch, m_batch);
  }
  const Hux::Zentro::RequestPtr request = hub->ApiEndPoint()->Post("/log/batch");
  request->AddData("logs", batch);
  // The entries have already left m_batch, so those of a failed post are not sent again.
  request->numRetries = 0;
  request->mayFail = true;
  // The chain of posts ends when SubmitInternal finds the batch empty.
  m_busy = hub->ApiEndPoint()->Service(request, [](Hux::Zentro::Response&) { Submit(); });
}

// ---- Failures

static std::string JoinLines(std::string text) {
  engine::ReplaceAll(text, "\n", "  ");
  return text;
}

void RemoteLogger::HandleLog(const engine::log::Line& line) {
  const bool isException = line.level == engine::log::Level::Exception;
  if (!isException && line.level != engine::log::Level::Error) return;
  std::string text = "CLIENT ERROR: " + line.text;
  // A line without a stack gets the one of the current call, and the different label shows which
  // kind it is.
  text += line.stack.empty() ? "     STACKFIX:  " + engine::CallStack() : "     STACK:  " + line.stack;
  // The time becomes part of the key that IsRepeat compares, so the same error a second later is
  // reported again.
  text = JoinLines(text) + "     ts=" + std::to_string(std::time(nullptr));
  Log(text, Json::Table({{"type", isException ? "exception" : "error"}}));
  // Captures copies, because on another thread it runs after this method has returned. The
  // preferences hold one error, so a later one replaces it. After an exception the game quits, and
  // SaveNow has to come first or the text could be lost.
  const auto saveLine = [text, isException] {
    preferences::SetText(PREFS_KEY, text);
    if (!isException) return;
    preferences::SaveNow();
    engine::platform::Quit(EXIT_FAILURE);
  };
  if (engine::IsMainThread()) {
    saveLine();
  } else {
    m_deffered.Defer(saveLine);
  }
}

// Rethrowing is the way to get at the object behind an exception_ptr. Types that don't derive from
// std::exception have no what(), so Describe handles them.
static std::string MessageOf(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return engine::log::Describe(exception);
  }
}

// Ends the game after an uncaught exception, and saves the error for the next run.
void RemoteLogger::HandleUnhandledException() {
  const std::exception_ptr exception = std::current_exception();
  std::string text = "HandleUnhandledException() ";
  // Null if the program is being terminated without an exception in flight.
  if (exception) {
    text +=
        "thread: " + engine::ThreadName() + " message: " + MessageOf(exception) + " " + engine::CallStackOf(exception);
    BugsnagNox::Notify(exception);
  } else {
    text += "unknown data";
  }
  const auto save = [&text] {
    preferences::SetText(PREFS_KEY, JoinLines(text));
    preferences::SaveNow();
  };
  std::promise<void> saved;
  if (engine::IsMainThread()) {
    save();
  } else {  // the main thread saves it in its next frame, unless it is waiting for this thread
    constexpr std::chrono::seconds kTimeout(2);
    m_deffered.Defer([&] {
      save();
      // Set after SaveNow, so the waiting thread goes on only once the text is stored, or when the
      // time is up.
      saved.set_value();
    });
    saved.get_future().wait_for(kTimeout);
  }
  m_terminate();
  // Reached only if the earlier handler returns, since a terminate handler must not return to its
  // caller.
  std::abort();
}
