#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "standins/backend/Call.h"
#include "standins/backend/Certificate.h"
#include "standins/backend/HttpServer.h"
#include "standins/backend/Outbox.h"
#include "standins/backend/ReplyForm.h"

namespace standins {

// The backend as far as the client can tell: it checks signatures, nonces and sessions, keeps the players and their
// world, answers requests, pushes, and lets things happen at their time. What it answers is in routes/. Any thread may
// call it, and so may handlers.
class Backend {
 public:
  enum class Signatures { Strict, Warn, Off };
  struct Options {
    int port = 0;                      // 0: one that is free
    std::filesystem::path state = {};  // the folder where all is kept; without it, all lasts as long as the backend
    std::string town = "town";  // with which a new player begins: "city" and others of content/text/standins/ do too
    std::string battle = {};    // a row of CombatStateConfig: a new player is in a battle like that
    std::string alliance = {};  // a new player is in one of his side's, with that rank
    std::string ave = {};       // "quick": a new player's alliance is on the islands in the mist
    std::string siege = {};     // "usual": raiders come to the bases of those who play; "quick": the first one at once
    std::string fray = {};      // "quick": lobbies fill soon, and their battles are short
    bool hasTerms = false;      // who has not agreed to them yet is asked for his age and consent
    bool hasNews = false;
    bool hasContent = false;    // there is some to download while the game runs
    bool allowsCheats = false;
    std::string device = {};    // what a client is told of its machine: "weak", "usual" or "strong"
    std::string key = {};       // signs requests; without it, the one that the game ships with
    Signatures signatures = Signatures::Strict;
    std::optional<Certificate> certificate = {};  // with it, https and wss are spoken
  };
  Backend() : Backend(Options()) {}
  explicit Backend(Options options);  // throws std::system_error when the port is taken, or the folder in use
  ~Backend();

  const std::string& Url() const { return url_; }  // "http://127.0.0.1:8090"
  const Options& Settings() const { return options_; }
  const engine::FileSet& Downloads() const { return content_; }  // below "/content/"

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
  std::optional<Fault> TakeFault(std::string_view route);  // the next one that was planned for it

  // Sends {"component", "message", "payload"} to a player, or to all when no uid is given, and again after a reconnect
  // until it is acknowledged. With an "id" that is empty it goes out once, to who is connected.
  void Push(const engine::Json& push, std::int64_t uid = Call::kEverybody);
  bool IsConnected(std::int64_t uid) const;  // whether he, or anybody, hears what is sent now
  void DropSockets();                        // as a network does that fails: without a word. All of them

  // Replaces a file of the game's data, such as "UnitConfigs.csv" of the set "rules", or adds one. Clients see it with
  // their next login, or when a push has them refresh the set.
  void SetFile(std::string_view set, const std::string& name, std::string text);

  // The clock that each reply tells the client, in seconds since 1970. When it moves ahead, all that is due meanwhile
  // happens before these return, in order, each at its own time.
  std::int64_t Now() const { return NowMS() / 1000; }
  void RunUntil(std::int64_t time);
  void AddTime(std::int64_t seconds);  // back, too

  // Does what handlers do, all of it or nothing: it throws what `step` throws, or that the state could not be kept.
  // Within a handler it is a part of that one's call. While the backend ends nothing happens any more.
  void Act(const std::function<void(Call&)>& step);

  // The last 10,000 that clients have sent, in order: {"method", "path", "data", "verdict"}. The verdict on a good one
  // is "ok". Messages on the push socket have no method, and their route as path. Large ones are without their data.
  engine::Json Calls() const;
  // A copy of a part of the state, such as "market"; Players.h tells of those of players. Members are set by dotted
  // path.
  engine::Json State(std::string_view part);
  engine::Json State(std::int64_t uid);
  void SetState(std::string_view part, std::string_view path, const engine::Json& value);
  void SetState(std::int64_t uid, std::string_view path, const engine::Json& value);

 private:
  friend class Call;
  struct Reply {
    int status = 200;
    std::string text = {};
    std::string_view type = "application/json";
  };
  void Serve(const HttpRequest& request, HttpAnswer& answer);
  void SendFile(const HttpRequest& request, HttpAnswer& answer) const;
  void SendStatus(HttpAnswer& answer);
  Reply Answer(const HttpRequest& request, Fault& fault);
  engine::Json Run(const std::string& name, const std::string& id, Call& call);
  bool IsSigned(const HttpRequest& request, const engine::Json& query) const;
  engine::Json FindAnswered(const std::string& id, std::int64_t uid);  // null when it is new
  void Remember(std::string_view method, std::string_view path, const engine::Json& data, std::size_t size,
                std::string_view verdict);

  bool CatchUp();
  bool Do(Call& call, const std::function<void()>& step);  // whether it changed anything
  void Undo(Call& call);

  std::int64_t NowMS() const;
  void SetAdded(std::int64_t milliseconds);  // within a call
  void AddMS(std::int64_t milliseconds);
  void RunDue(std::int64_t until);
  void RunClock();

  std::int64_t Admit(const HttpRequest& request, HttpAnswer& answer);  // whose socket it is; 0: it was sent away
  void ServeSocket(const HttpRequest& request, HttpAnswer& answer);
  void ServeBattle(const HttpRequest& request, HttpAnswer& answer);
  void ServeChat(const HttpRequest& request, HttpAnswer& answer);
  void Hear(std::int64_t uid, std::string_view message);

  const Options options_;
  const std::shared_ptr<const engine::FileSet> package_;
  const engine::Folder content_;
  const engine::Bytes key_;
  std::string url_;

  std::mutex faultsMutex_;  // of them alone: nobody else waits for who holds it
  std::vector<Fault> faults_;

  // Held while a handler runs, and never while somebody waits for a client: Outboxes do that.
  mutable std::recursive_mutex mutex_;  // of all below
  standins::State state_;
  Schedule schedule_{state_};
  Call* running_ = nullptr;
  std::atomic<std::int64_t> addedMS_ = 0;
  std::deque<std::string> calls_;
  std::deque<std::pair<std::string, engine::Json>> answered_;  // by id, the latest last
  std::map<std::int64_t, Outbox*> sockets_;                    // by uid

  std::condition_variable_any clockChanged_;
  std::int64_t awaited_ = 0;  // by the clock's thread
  bool isEnding_ = false;
  Call::Services services_;  // whose threads end before what they use
  std::atomic<bool> isReady_ = false;
  HttpServer server_;  // ends before what it uses
  std::thread clock_;
};

}  // namespace standins
