#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

#include "standins/backend/Certificate.h"
#include "standins/backend/Peer.h"

namespace standins {

struct HttpRequest {
  std::string method, path, query;             // `path` is unescaped, `query` has no leading ?
  std::string rawPath;                         // the path as it was sent
  std::map<std::string, std::string> headers;  // by name in lower case
  engine::Bytes body;
};

// The response to one request. Its methods throw Peer::Gone if the client has left, which the server handles.
class HttpResponse {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;
  // Starts a response whose body has this length and is sent with Write. Without a length, each Write sends a chunk. If
  // the body turns out shorter, the connection is closed.
  void Begin(int status, std::optional<std::uint64_t> length, const Headers& headers = {});
  void Write(engine::BytesView bytes);
  void Send(int status, std::string_view text, const Headers& headers = {});
  void WaitForEnd() { peer_.WaitForEnd(-1); }  // waits until the client leaves or the server ends
  bool Wait(int milliseconds) { return !peer_.WaitForEnd(milliseconds); }  // false if the client has left by then
  // Switches to another protocol. The connection is closed when the handler returns.
  Peer& SwitchProtocol(const Headers& headers);

 private:
  friend class HttpServer;
  HttpResponse(Peer& peer, bool isHead) : peer_(peer), isHead_(isHead) {}
  void SendHead(std::string_view status, const Headers& headers);
  bool End();  // returns whether another request may follow

  Peer& peer_;
  const bool isHead_;
  bool hasBegun_ = false, isChunked_ = false, isOver_ = false;
  std::uint64_t remainingBytes_ = 0;
};

// An HTTP/1.1 server, plain or over TLS, for programs on this machine. It serves several connections at once, each for
// many requests. The size of requests is limited, and idle clients are disconnected.
class HttpServer {
 public:
  using Handler = std::function<void(const HttpRequest&, HttpResponse&)>;  // called on the connection's own thread
  // Port 0 chooses a free port. Throws std::system_error if the port is taken.
  explicit HttpServer(Handler handler, int port = 0, const Certificate* certificate = nullptr);
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  const std::string& Url() const { return url_; }  // "http://127.0.0.1:8090"

 private:
  struct Connection {
    Peer peer;
    std::atomic<bool> isOver = false;
    std::thread thread = {};
  };
  void Accept();
  void Serve(Peer& peer, bool isFull);  // `isFull`: refuses the first request
  void CallHandler(const HttpRequest& request, HttpResponse& response);

  const Handler handler_;
  const std::shared_ptr<SSL_CTX> tls_;
  int listener_;
  std::string url_;
  std::atomic<bool> isEnding_ = false;
  std::vector<std::unique_ptr<Connection>> connections_;  // only used by the thread that accepts them
  std::thread thread_;
};

}  // namespace standins
