#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "standins/backend/Certificate.h"
#include "standins/backend/HttpServer.h"
#include "standins/backend/MessageSocket.h"
#include "standins/backend/Players.h"
#include "standins/backend/ReplyForm.h"
#include "standins/backend/Routes.h"

namespace standins {

// The backend as far as the client can tell: it checks signatures, nonces and sessions, keeps the players, answers
// their requests and pushes. What it answers is in routes/. Any thread may call it.
class Backend {
 public:
  enum class Signatures { Strict, Warn, Off };
  struct Options {
    int port = 0;                      // 0: one that is free
    std::filesystem::path state = {};  // a file for each player; without it they last as long as the backend
    std::string key = {};              // signs requests; without it, the one that the game ships with
    Signatures signatures = Signatures::Strict;
    std::optional<Certificate> certificate = {};  // with it, https and wss are spoken
  };
  Backend() : Backend(Options()) {}
  explicit Backend(Options options);  // throws std::system_error when the port is taken

  const std::string& Url() const { return server_.Url(); }  // "http://127.0.0.1:8090"

  // The next requests of a route go wrong, or their replies take another form.
  struct Fault {
    std::string route = {};  // "/auth/login"
    int times = 1;
    int status = 200;         // with another one, or an "err" in `reply`, the request itself does nothing
    engine::Json reply = {};  // members that replace those of the reply: {"err": "...", "result": {"banned": true}}
    int delay = 0;            // in milliseconds
    ReplyForm form = ReplyForm::Plain;
  };
  void Fail(Fault fault);

  // Sends {"component", "message", "payload"} to a player, or to all when no uid is given, and again after a reconnect
  // until it is acknowledged. With an "id" that is empty it goes out once, to who is connected.
  void Push(const engine::Json& push, std::int64_t uid = 0);
  void DropSockets();  // as a network does that fails: without a word

  // Moves the backend's clock, which each reply tells the client.
  void AddTime(std::int64_t seconds) { addedTime_ += seconds; }
  std::int64_t Now() const;  // in seconds

  // The last 10,000 that clients have sent, in order: {"method", "path", "data", "verdict"}. The verdict on a good one
  // is "ok". Messages on the push socket have no method, and their route as path.
  engine::Json Calls() const;
  engine::Json State(std::int64_t uid) const;                                         // a copy; Players.h tells of it
  void SetState(std::int64_t uid, std::string_view path, const engine::Json& value);  // by dotted path

 private:
  struct Reply {
    int status = 200;
    std::string text;
  };
  void Serve(const HttpRequest& request, HttpAnswer& answer);
  Reply Answer(const HttpRequest& request, const Fault& fault);
  engine::Json Run(const std::string& name, const std::string& nonce, Call call);
  std::string_view Judge(const HttpRequest& request, const engine::Json& query, const std::string& nonce) const;
  bool IsSigned(const HttpRequest& request, const engine::Json& query) const;
  engine::Json FindAnswered(const std::string& nonce) const;  // null when it is new
  Fault TakeFault(const std::string& path);
  void Remember(std::string_view method, std::string_view path, const engine::Json& data, std::string_view verdict);

  void ServeSocket(const HttpRequest& request, HttpAnswer& answer);
  void Hear(const engine::Json& player, std::string_view message);
  static void Send(MessageSocket& socket, const engine::Json& push);

  const Options options_;
  const engine::Bytes key_;
  mutable std::mutex mutex_;  // of all below
  Players players_;
  std::atomic<std::int64_t> addedTime_ = 0;
  std::vector<Fault> faults_;
  std::deque<engine::Json> calls_;
  std::deque<std::pair<std::string, engine::Json>> answered_;  // by nonce, the latest last
  std::map<std::int64_t, MessageSocket*> sockets_;             // by uid; null once it has closed
  HttpServer server_;                                          // ends before what it uses
};

}  // namespace standins
