#pragma once

#include <string>
#include <string_view>

#include "client/sdk/hub/EndPointOptions.h"
#include "client/sdk/hub/ReplyCallback.h"
#include "client/sdk/hub/Request.h"

namespace Hux::Zentro {

// A connection to the backend: makes requests, sends them in turn and tells of the replies. Main thread.
class EndPoint {
 public:
  using Json = engine::Json;
  using RPCCallback = Action<const std::string&, const Json&>;  // what went wrong, or nothing, and the result

  EndPoint(std::string url, EndPointOptions options);  // with a hub it is ticked once a frame
  virtual ~EndPoint();
  EndPoint(const EndPoint&) = delete;
  EndPoint& operator=(const EndPoint&) = delete;

  EndPointOptions Options;
  std::string Url;  // paths are put behind it as they are

  virtual bool IsIdle() const { return true; }  // no request is on its way
  virtual bool IsHavingNetworkProblems() const { return false; }
  virtual void StartKeepAlive() {}
  virtual void StopKeepAlive() {}
  virtual void Clear() {}  // drops what waits

  virtual void RPC(const std::string& name, const Json& args, RPCCallback callback);  // throws where there is none

  // Sends a request and returns its id: endPoint.Post("/factions/select", {{"api", 1}, {"f", faction}}, callback)
  int Get(std::string_view path, const RequestData& data, ReplyCallback callback = {});
  int Post(std::string_view path, const RequestData& data, ReplyCallback callback = {});

  // One that has settings of its own, and goes out by Service.
  [[nodiscard]] RequestPtr Get(std::string_view path) const;
  [[nodiscard]] RequestPtr Post(std::string_view path) const;

  // Goes with every request for that path, and under the empty path with every request.
  virtual void AddData(std::string_view /*path*/, std::string_view /*key*/, Json /*value*/) {}
  virtual Json GetData(std::string_view /*path*/, std::string_view /*key*/) const { return {}; }

  // Queues a request and returns its id. The callback, if any, hears the reply, unless that tells that the session is
  // unknown or the player banned.
  virtual int Service(RequestPtr request, ReplyCallback callback = {}) = 0;
  virtual bool IsDone(int id) const = 0;

  // What must go out although the session ends: the next login drops what waits by then. Nobody hears what comes of it.
  virtual void SendLast(std::string_view path, const RequestData& data) { Post(path, data); }

  static bool HasInternetConnectivity();

 protected:
  virtual void Update() {}

 private:
  const Action<> update_;
};

}  // namespace Hux::Zentro
