#pragma once

#include <string>
#include <string_view>

#include "client/sdk/hub/EndPointOptions.h"
#include "client/sdk/hub/ReplyCallback.h"
#include "client/sdk/hub/Request.h"

namespace Hux::Zentro {

// A connection to the backend: creates requests, sends them one after another, and passes on the replies. Main thread
// only.
class EndPoint {
 public:
  using Json = engine::Json;
  using RPCCallback = Action<const std::string&, const Json&>;  // an error or "", and the result
  using Delegate_ManipulateHttpRequest = Action<Request&, bool>;

  EndPoint(std::string url, EndPointOptions options);  // if there is a hub, it calls Update every frame
  virtual ~EndPoint();
  EndPoint(const EndPoint&) = delete;
  EndPoint& operator=(const EndPoint&) = delete;

  EndPointOptions Options;
  std::string Url;                                      // paths are appended unchanged
  Delegate_ManipulateHttpRequest delManipulateRequest;  // may change each new request; gets whether it is a POST

  virtual bool IsIdle() const { return true; }  // whether no request is pending
  virtual bool IsHavingNetworkProblems() const { return false; }
  virtual void StartKeepAlive() {}
  virtual void StopKeepAlive() {}
  virtual void Clear() {}  // drops all queued requests

  virtual void RPC(const std::string& name, const Json& args, RPCCallback callback);  // throws if not supported

  // Sends a request and returns its id: endPoint.Post("/factions/select", {{"api", 1}, {"f", faction}}, callback)
  int Get(std::string_view path, const RequestData& data, ReplyCallback callback = {});
  int Post(std::string_view path, const RequestData& data, ReplyCallback callback = {});

  // Creates a request that can be changed, and then sent by Service.
  [[nodiscard]] RequestPtr Get(std::string_view path) const;
  // Creates a request that can be changed, and then sent by Service.
  [[nodiscard]] RequestPtr Post(std::string_view path) const;

  // Adds data to all requests for the path, or to all requests if it is empty.
  virtual void AddData(std::string_view /*path*/, std::string_view /*key*/, Json /*value*/) {}
  virtual Json GetData(std::string_view /*path*/, std::string_view /*key*/) const { return {}; }

  // Queues a request and returns its id. The callback, if any, gets the reply, unless the reply says that the session
  // is unknown or the player is banned.
  virtual int Service(RequestPtr request, ReplyCallback callback = {}) = 0;
  virtual bool IsDone(int id) const = 0;

  // Sends a request that must go out even though the session is ending. It skips the queue, because the next login
  // clears it. The reply is ignored.
  virtual void SendAtSessionEnd(std::string_view path, const RequestData& data) { Post(path, data); }

  static bool HasInternetConnectivity();

 protected:
  virtual void Update() {}

 private:
  RequestPtr CreateRequest(std::string_view path, bool isPost) const;

  const Action<> update_;
};

}  // namespace Hux::Zentro
