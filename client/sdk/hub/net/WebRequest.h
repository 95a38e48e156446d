#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <stop_token>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/data/Uri.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/net/NetworkFailure.h"
#include "engine/core/Bytes.h"

namespace engine {
class Stream;
}

namespace Hux::Net {

class ITcpClient;

// One HTTP request over the client's own connections, which are kept for the next one. Make it with make_shared, set
// OnComplete and start it, once. All requests share two threads, so a third waits until one of two answers is read.
// What is saved to a file has two of its own: it may take long, and nothing else waits behind it.
//
// OnComplete runs on such a thread: when the answer's head is there, whatever its status, to read the body to its end;
// and whenever something fails, even if that is later. Everything else is for who has seen isDone.
class WebRequest : public std::enable_shared_from_this<WebRequest> {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;

  explicit WebRequest(std::string url);                              // GET
  WebRequest(std::string url, engine::Bytes body, Headers headers);  // POST
  ~WebRequest();

  Action<WebRequest&> OnComplete;
  void SaveTo(std::shared_ptr<engine::Stream> output);  // in place of OnComplete; closes it, also after a failure
  void Start();
  void Stop() { _stop.request_stop(); }  // it fails soon, however long the server would take. From any thread

  const std::string& url() const { return _url; }
  bool isDone() const { return _isDone.load(std::memory_order_acquire); }
  bool Wait(std::stop_token stop) const;  // for a thread that has nothing else to do; false when stopped before the end
  int statusCode() const { return _statusCode; }  // 0 without an answer
  const std::string& statusText() const { return _statusText; }
  std::string GetResponseHeader(std::string_view name) const;         // in any letter case; empty when there is none
  engine::Stream* responseStream() const { return _responseStream; }  // null before the head is there
  NetworkFailure failure() const { return _failure; }
  std::string error() const;  // also of a status other than 200; empty when all is well. It names no query.

  int responseTime() const;  // from the request to the head of its answer, in milliseconds; -1 unless the status is 200

  // The device's own, by the names of its network interfaces, without those that only it or its neighbors can reach.
  static std::map<std::string, std::vector<std::string>> GetLocalIpAddresses();

  // After so many seconds without a byte a server counts as lost. 0 changes nothing.
  static void SetReadTimeout(int seconds);

 private:
  void Run();
  void SendAtOnce();
  void Write(engine::BytesView request);
  void Send();
  bool ReadAnswer();  // whether the connection can serve again
  engine::Bytes RequestBytes() const;
  void ReadStatus(const std::string& line);
  void ReadHeader(const std::string& line);
  void Error(const std::string& text, NetworkFailure code);

  const std::string _url;
  const Uri _uri;
  const std::string _method;
  Headers _headers;
  const engine::Bytes _body;
  bool _isFile = false;
  std::stop_source _stop;
  std::unique_ptr<ITcpClient> _client;  // once the request is on its way

  using Clock = std::chrono::steady_clock;
  Clock::time_point _requestSent, _headersReceived;
  int _statusCode = 0;
  std::string _statusText;
  std::map<std::string, std::string, std::less<>> _responseHeaders;  // by their names in lower case
  engine::Stream* _responseStream = nullptr;
  std::string _error;
  NetworkFailure _failure = NetworkFailure::None;
  std::atomic<bool> _isDone = false;
  mutable std::mutex _endMutex;
  mutable std::condition_variable_any _end;
};

}  // namespace Hux::Net
