#include "client/sdk/hub/HttpEndPoint.h"

#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/net/WebRequest.h"
#include "client/sdk/hub/Nonce.h"
#include "client/sdk/hub/PushManager.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Stream.h"

namespace Hux::Zentro {
namespace {

constexpr int kProtocolVersion = 3;
constexpr int kNoSession = -1;

// Whether the request is from an earlier session or login. Its callback still gets the reply, but the current session
// must ignore it.
bool IsFromEndedSession(const Request& request) {
  const Hub* hub = Hub::Instance();
  return hub && request.session != hub->Session();
}

// Whether the session continues although the request has failed. A request with `mayFail` ends the session only if the
// backend has dropped the session or banned the player. During a login, it never does, because it may still have the
// previous session's token.
bool CanSessionContinue(const Response& response) {
  const Hub* hub = Hub::Instance();
  const bool isSignedIn = hub && (hub->State() == HubState::Connecting || hub->IsConnected());
  return response.request->mayFail && !(isSignedIn && (response.sessionError || response.banned));
}

}  // namespace

HttpEndPoint::HttpEndPoint(std::string url, EndPointOptions options) : EndPoint(std::move(url), std::move(options)) {
  if (!Options.Key.empty()) _hmac = Hmac::Sha1(Options.Key);
  HttpEndPoint::AddData("", "sver", kProtocolVersion);
}

HttpEndPoint::~HttpEndPoint() {
  HttpEndPoint::StopKeepAlive();
  // Releases the callback here, because a network thread may be the last to release the request.
  if (_current) _current->userData = nullptr;
  Coroutines::Stop(_fetching);
}

void HttpEndPoint::AddData(std::string_view path, std::string_view key, Json value) {
  const std::lock_guard lock(_dataMutex);
  _data[std::string(path)].Set(key, std::move(value));
}

engine::Json HttpEndPoint::GetData(std::string_view path, std::string_view key) const {
  const std::lock_guard lock(_dataMutex);
  const Json* data = engine::FindByKey(_data, path);
  return data ? (*data)[key] : Json();
}

int HttpEndPoint::Service(RequestPtr request, ReplyCallback callback) {
  if (OnQueueOccupied) OnQueueOccupied();
  const int id = _nextId++;
  request->userData = std::move(callback);
  request->id = id;
  if (const Hub* hub = Hub::Instance()) request->session = hub->Session();
  _queue.push_back(std::move(request));
  ServiceNext();
  return id;
}

void HttpEndPoint::SendAtSessionEnd(std::string_view path, const RequestData& data) {
  const RequestPtr request = Prepare(Post(path));
  request->AddData(data.table);
  Generate(request, std::make_shared<Response>(request), 0);
}

void HttpEndPoint::ServiceNext() {
  if (_current) return;
  if (_queue.empty()) {
    if (OnQueueEmpty) OnQueueEmpty();
    return;
  }
  _current = std::move(_queue.front());
  _queue.pop_front();
  Prepare(_current);
  const Coroutines::RoutineHandle fetching = Coroutines::Run(Fetch(_current));
  if (fetching.IsRunning()) _fetching = fetching;  // otherwise, `_fetching` may already belong to the next request
  if (OnQueueActivity) OnQueueActivity();
}

RequestPtr HttpEndPoint::Prepare(RequestPtr request) const {
  const std::lock_guard lock(_dataMutex);
  for (const std::string& path : {std::string(), request->uri().Path()}) {
    const Json* data = engine::FindByKey(_data, path);
    if (!data) continue;
    for (const auto& [key, value] : data->Members()) request->AddQuery(key, value);
  }
  return request;
}

Coroutines::Routine HttpEndPoint::Fetch(RequestPtr request) {
  const std::string path = request->uri().Path();
  LoadTimeProfiler::SegBegin("HTTPEndPoint.Fetch", path);
  const auto response = std::make_shared<Response>(request);
  if (_qos > 0) {
    Debug::LogWarning("Waiting for QoS timer: {0}", _qos);
    co_await engine::Until([&] { return IsFromEndedSession(*request); }, _qos);
  }
  co_await SendWithRetries(request, response);
  LoadTimeProfiler::SegEnd("HTTPEndPoint.Fetch", path);
  LoadTimeProfiler::SegBegin("HTTPEndPoint.OnComplete", path);
  OnComplete(*response);
  LoadTimeProfiler::SegEnd("HTTPEndPoint.OnComplete", path);
}

Coroutines::Routine HttpEndPoint::SendWithRetries(RequestPtr request, std::shared_ptr<Response> response) {
  for (int attempt = 0; attempt <= request->numRetries; ++attempt) {
    _retryCount = std::max(attempt, _retryCount);
    if (!HasInternetConnectivity() && (!request->retryNoNetwork || attempt == request->numRetries)) {
      response->error = "ID_ZENTRO_ERROR_NOT_CONNECTED";
      response->fatal = true;
      co_return;
    }
    if (attempt >= 2) co_await engine::Until([&] { return IsFromEndedSession(*request); }, std::ldexp(1.0f, attempt));
    if (attempt >= 1 && IsFromEndedSession(*request)) co_return;
    const auto webRequest = Generate(request, response, attempt);
    do {
      co_await engine::NextFrame();  // at least one frame, so that no callback runs before the caller has returned
    } while (!webRequest->isDone());
    if (response->ts != 0) Time::SetNow(response->ts);
    // Requests that may fail don't postpone the ping. Otherwise, repeated reports about a refused push socket would
    // postpone it forever, and nobody would notice that the session is over.
    if (!request->mayFail || _lastActivity < 1) _lastActivity = Time::Now();
    _hasErrors = !response->error.IsNull();
    if (response->sucessful || !response->retry) {
      if (attempt < kRetryProblemThreshold) _retryCount = attempt;
      co_return;
    }
  }
}

std::shared_ptr<Net::WebRequest> HttpEndPoint::Generate(const RequestPtr& request, std::shared_ptr<Response> response,
                                                        int retryNumber, std::shared_ptr<engine::Stream> output,
                                                        bool omitTimestamp) {
  if (!omitTimestamp && Time::Valid()) request->AddQuery("ts", Time::Now());
  if (retryNumber > 0) request->AddQuery("retry", retryNumber);
  request->RemoveQuery("sig");  // from the previous attempt
  // GETs in the queue need a nonce, too: they may be sent more than once, and some of them change data.
  const bool hasNonce = request->isPost() || request->id != 0;
  if (hasNonce && !request->data().Has("nonce")) request->AddData("nonce", Nonce::Generate());
  const std::string query = QueryString::StringifySorted(Dot::Flatten(request->query()));

  std::shared_ptr<Net::WebRequest> webRequest;
  if (request->isPost()) {
    const std::string body = JSON::Stringify(request->data());
    request->AddQuery("sig", Sign(*request, "POST", query, body));
    webRequest = std::make_shared<Net::WebRequest>(request->url(), engine::Bytes(body.begin(), body.end()),
                                                   Net::WebRequest::Headers{{"Content-Type", "application/json"}});
  } else {
    request->AddQuery("sig", Sign(*request, "GET", query));
    webRequest = std::make_shared<Net::WebRequest>(request->url());
  }
  if (output) {
    webRequest->SaveTo(std::move(output));
  } else {
    webRequest->OnComplete = [response](Net::WebRequest& completedRequest) { response->Parse(completedRequest); };
  }
  webRequest->Start();
  return webRequest;
}

std::string HttpEndPoint::Sign(const Request& request, std::string_view method, std::string_view sortedQuery,
                               std::string_view body) {
  if (!_hmac) return {};
  const std::string path = request.uri().Path();
  const std::lock_guard lock(_hmacMutex);
  _hmac->Reset();
  for (const std::string_view piece :
       {method, std::string_view(request.uri().Host()), std::string_view(path), sortedQuery}) {
    _hmac->Update(piece).Update("\n");
  }
  if (request.isPost()) _hmac->Update(body).Update("\n");
  return Encoding::ToBase64String(_hmac->Final());
}

void HttpEndPoint::OnComplete(Response& response) {
  const RequestPtr request = std::exchange(_current, nullptr);
  _doneId = std::max(_doneId, request->id);
  _hasErrors = false;
  if (IsFromEndedSession(*request)) {
    // Only the callback gets this reply.
  } else if (!response.fatal || CanSessionContinue(response)) {
    ProcessReply(response);
  } else if (Hub* hub = Hub::Instance()) {
    // If the session is invalid or the player is banned, the player decides what happens next. Until then, no more
    // requests are sent.
    if (response.sessionError) return hub->FatalError(std::string(Hub::ERROR_INVALID_SESSION));
    if (response.banned) return hub->LoginManager->BannedUser(response.localizedError());
    hub->FatalError(response.errorStr());
  }
  if (const Action<Response&> callback = std::exchange(request->userData, nullptr)) {
    engine::Guarded(request->uri().Path(), [&] { callback(response); });
  }
  ServiceNext();
}

void HttpEndPoint::ProcessReply(const Response& response) {
  if (response.qos >= 0) _qos = response.qos;
  const Hub* hub = Hub::Instance();
  if (!hub) return;
  for (const Json& push : response.async.Items()) {
    if (hub->PushManager) engine::Guarded("handling a push in a reply", [&] { hub->PushManager->OnMessage(push); });
  }
  if (hub->LoginManager && response.ver.IsTable()) hub->LoginManager->VersioningUpdate(response.ver);
}

void HttpEndPoint::Clear() {
  if (_current) {
    _current->session = kNoSession;
    Debug::LogWarning("Clearing queue while active!");
  }
  for (const RequestPtr& request : _queue) {
    Debug::Log("Clearing request {0}:{1}", request->id, request->urlPath());
    _doneId = std::max(_doneId, request->id);
  }
  _queue.clear();
  _qos = 0;
  _retryCount = 0;
  if (OnQueueEmpty) OnQueueEmpty();
}

void HttpEndPoint::StartKeepAlive() {
  StopKeepAlive();
  if (!Options.KeepAlive || Options.KeepAliveInterval < 1 || Options.KeepAliveUrl.empty()) return;
  _interval = Coroutines::SetInterval([this] { OnInterval(); }, Options.KeepAliveInterval * 1000 / 4);
}

void HttpEndPoint::StopKeepAlive() {
  Coroutines::ClearInterval(std::exchange(_interval, nullptr));
  _lastActivity = -1;
}

void HttpEndPoint::OnInterval() {
  const int quietSeconds = std::abs(Time::Now() - _lastActivity);  // the backend may have set its clock back
  if (_lastActivity < 1 || !_queue.empty() || quietSeconds <= Options.KeepAliveInterval) return;
  const RequestPtr ping = Post(Options.KeepAliveUrl);
  ping->retryNoNetwork = true;
  Service(ping);  // if all attempts fail, the session ends
}

bool HttpEndPoint::IsHavingNetworkProblems() const {
  return _retryCount >= kRetryProblemThreshold || !HasInternetConnectivity();
}

// Contains no queries, because they include the session's token.
std::map<std::string, std::string> HttpEndPoint::GetDiagnosticData() const {
  std::map<std::string, std::string> data = {{"nextId", std::to_string(_nextId)},
                                             {"doneId", std::to_string(_doneId)},
                                             {"lastActivity", std::to_string(_lastActivity)}};
  if (_current) {
    data["current"] = _current->urlPath();
    data["currentRetryCount"] = std::to_string(_retryCount);
  }
  for (const RequestPtr& request : _queue) data["queued" + std::to_string(request->id)] = request->urlPath();
  return data;
}

}  // namespace Hux::Zentro
