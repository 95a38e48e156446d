#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/data/Hmac.h"
#include "client/core/runtime/Coroutines.h"
#include "client/sdk/hub/EndPoint.h"

namespace engine {
class Stream;
}

namespace Hux::Zentro {

// Sends signed requests over HTTP, one at a time and in order, and retries them as long as that may help. Other parts
// of a reply, such as pushes and the backend's time, are processed before the request's callback.
class HttpEndPoint : public EndPoint {
 public:
  static constexpr std::string_view SessionKey = "stoken";  // key of the session's token in the data of requests

  HttpEndPoint(std::string url, EndPointOptions options);
  ~HttpEndPoint() override;

  int Service(RequestPtr request, ReplyCallback callback = {}) override;
  bool IsDone(int id) const override { return _doneId >= id; }
  void SendAtSessionEnd(std::string_view path, const RequestData& data) override;
  bool IsIdle() const override { return !_current; }
  // The current request still gets its reply, but no further attempts. Callbacks of dropped requests are never called.
  void Clear() override;
  void AddData(std::string_view path, std::string_view key, Json value) override;
  Json GetData(std::string_view path, std::string_view key) const override;
  void StartKeepAlive() override;
  void StopKeepAlive() override;

  // Adds the data that all requests have. Can be called on any thread while the hub exists.
  RequestPtr Prepare(RequestPtr request) const;
  // Sends a prepared request once, outside the queue. With a stream, the raw reply is written there, the stream is
  // closed, and the response stays empty. Can be called on any thread while the hub exists.
  std::shared_ptr<Net::WebRequest> Generate(const RequestPtr& request, std::shared_ptr<Response> response,
                                            int retryNumber, std::shared_ptr<engine::Stream> output = {},
                                            bool omitTimestamp = false);

  // How many seconds each request is delayed, as the backend demands.
  float QoS() const { return _qos; }
  void SetQoS(float seconds) { _qos = seconds; }

  bool IsHavingNetworkProblems() const override;
  bool DidCurrentRequestReturnErrors() const { return _hasErrors; }  // whether the latest attempt has failed
  std::map<std::string, std::string> GetDiagnosticData() const;

  Action<> OnQueueOccupied;  // a request is being added
  Action<> OnQueueActivity;  // a request is being sent
  Action<> OnQueueEmpty;     // no request is left

 private:
  static constexpr int kRetryProblemThreshold = 2;

  void ServiceNext();
  Coroutines::Routine Fetch(RequestPtr request);
  Coroutines::Routine SendWithRetries(RequestPtr request, std::shared_ptr<Response> response);
  void OnComplete(Response& response);
  void ProcessReply(const Response& response);
  void OnInterval();
  std::string Sign(const Request& request, std::string_view method, std::string_view sortedQuery,
                   std::string_view body = {});

  std::deque<RequestPtr> _queue;
  mutable std::mutex _dataMutex;
  std::map<std::string, Json, std::less<>> _data;  // by path
  RequestPtr _current;
  bool _hasErrors = false;
  Coroutines::RoutineHandle _fetching;
  int _nextId = 1;
  int _doneId = 0;  // highest id of a finished request
  float _qos = 0;
  int _retryCount = 0;  // how many retries the latest requests needed
  Coroutines::Handle _interval;
  int _lastActivity = -1;  // when an attempt last ended; -1: not since the keep-alive began
  std::mutex _hmacMutex;
  std::optional<Hmac> _hmac;
};

}  // namespace Hux::Zentro
