#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <functional>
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

// An HTTP request. Connections are reused for later requests. Create the request with make_shared, set OnComplete, and
// start it once. All requests share two threads, so a third one waits until the response to one of the others has been
// read. Requests with SaveTo have two threads of their own, because they may take long and must not hold up others.
//
// OnComplete runs on one of these threads. It is called once the response's headers have arrived, whatever the status,
// so that it can read the whole body. It is also called if the request fails, even if it was called before. All other
// members can be used once isDone returns true.
class WebRequest : public std::enable_shared_from_this<WebRequest> {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;
  using ResponseHeaders = std::map<std::string, std::string, std::less<>>;  // by lower-case name

  explicit WebRequest(std::string url);                              // GET
  WebRequest(std::string url, engine::Bytes body, Headers headers);  // POST
  ~WebRequest();

  Action<WebRequest&> OnComplete;
  // Writes the body of a successful response to the stream, instead of calling OnComplete. Closes the stream at the
  // end, even after a failure.
  void SaveTo(std::shared_ptr<engine::Stream> output);
  void Start();
  void Stop() { _stop.request_stop(); }  // makes the request fail soon, even if the server is slow. Thread-safe

  const std::string& url() const { return _url; }
  bool isDone() const { return _isDone.load(std::memory_order_acquire); }
  bool Wait(std::stop_token stop) const;  // blocks the thread until the request is done; false if stopped before
  int statusCode() const { return _statusCode; }  // 0 if there was no response
  const std::string& statusText() const { return _statusText; }
  std::string GetResponseHeader(std::string_view name) const;  // ignores case; empty if there is no such header
  const ResponseHeaders& responseHeaders() const { return _responseHeaders; }
  engine::Stream* responseStream() const { return _responseStream; }  // null until the headers have arrived
  NetworkFailure failure() const { return _failure; }
  std::string connectionKey() const { return _uri.HostAndPort(); }
  std::string error() const;  // empty on success; any status but 200 is an error. Never contains the query

  int responseTime() const;  // milliseconds between the request and the response's headers; -1 unless the status is 200

  // Returns the device's own addresses by network interface, without loopback and link-local ones.
  static std::map<std::string, std::vector<std::string>> GetLocalIpAddresses();

  // Sets after how many seconds without data a connection counts as lost. 0 changes nothing.
  static void SetReadTimeout(int seconds);

 private:
  void Run();
  void SendOnIdleConnection();
  void Write(engine::BytesView request);
  void Send();
  bool ReadResponse();  // returns whether the connection can be reused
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
  std::unique_ptr<ITcpClient> _client;  // null until the request is being sent

  using Clock = std::chrono::steady_clock;
  Clock::time_point _requestSent, _headersReceived;
  int _statusCode = 0;
  std::string _statusText;
  ResponseHeaders _responseHeaders;
  engine::Stream* _responseStream = nullptr;
  std::string _error;
  NetworkFailure _failure = NetworkFailure::None;
  std::atomic<bool> _isDone = false;
  mutable std::mutex _endMutex;
  mutable std::condition_variable_any _end;
};

}  // namespace Hux::Net
