#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "engine/core/Bytes.h"

namespace standins {

struct HttpRequest {
  std::string method, path, query;             // the path with its escapes undone, the query without its ?
  std::map<std::string, std::string> headers;  // by their names in lower case
  engine::Bytes body;
};

// One answer on its way. When the client has gone, a call throws ClientGone, which the server expects.
class HttpAnswer {
 public:
  struct ClientGone {};
  using Headers = std::vector<std::pair<std::string, std::string>>;
  // Announces a body of that length, which Write then gives in pieces. When less comes, the connection ends.
  void Begin(int status, std::uint64_t length, const Headers& headers = {});
  void Write(engine::BytesView bytes);
  void Send(int status, std::string_view text, const Headers& headers = {});
  void WaitForEnd();  // says nothing more until the client leaves or the server ends

 private:
  friend class HttpServer;
  HttpAnswer(int socket, bool isHead) : socket_(socket), isHead_(isHead) {}
  int socket_;
  bool isHead_, hasBegun_ = false;
  std::uint64_t left_ = 0;
};

// Speaks HTTP/1.1 with programs on this machine: several connections at once, each for many requests. What it reads is
// limited, and a client that says nothing for long is sent away.
class HttpServer {
 public:
  using Handler = std::function<void(const HttpRequest&, HttpAnswer&)>;  // called on a thread of each connection
  explicit HttpServer(Handler handler, int port = 0);                    // 0: one that is free. Throws when it is taken
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  const std::string& Url() const { return url_; }  // "http://127.0.0.1:8080"

 private:
  struct Connection {
    int socket;
    std::atomic<bool> isOver = false;
    std::thread thread = {};
  };
  void Accept();
  void Serve(int socket);
  void Answer(const HttpRequest& request, HttpAnswer& answer);

  const Handler handler_;
  int listener_;
  std::string url_;
  std::atomic<bool> isEnding_ = false;
  std::vector<std::unique_ptr<Connection>> connections_;  // of the thread that accepts them
  std::thread thread_;
};

}  // namespace standins
