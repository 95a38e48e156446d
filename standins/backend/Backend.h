#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

#include "standins/backend/Call.h"
#include "standins/backend/Certificate.h"
#include "standins/backend/HttpServer.h"
#include "standins/backend/Outbox.h"
#include "standins/backend/ReplyForm.h"

namespace standins {

// A stand-in for the backend: it checks signatures, nonces and sessions, stores the players and their world, answers
// requests, sends pushes, and runs events when they are due. The handlers of requests are in routes/. Any thread may
// call it, and so may handlers.
class Backend {
 public:
  enum class Signatures { Strict, Warn, Off };
  struct Options {
    int port = 0;                      // 0: any free port
    std::filesystem::path state = {};  // folder in which everything is saved; empty: only kept in memory
    std::string town = "town";         // file in content/text/standins/ with the town of new players, such as "city"
    std::string battle = {};    // row of CombatStateConfig for the battle in which new players start; empty: none
    std::string alliance = {};  // rank that new players get in an alliance of their side; empty: no alliance
    std::string ave = {};       // "quick": a new player's alliance is on the islands in the mist
    std::string siege = {};  // "usual": raiders attack the bases of active players; "quick": the first one immediately
    std::string fray = {};   // "quick": lobbies fill soon, and their battles are short
    bool hasTerms = false;   // new players are first asked for their age and consent
    bool hasNews = false;
    bool hasContent = false;  // offers content that is downloaded while the game runs
    bool allowsCheats = false;
    std::string device = {};  // performance class to report to clients: "weak", "usual" or "strong"
    std::string key = {};     // key for request signatures; empty: the key that ships with the game
    Signatures signatures = Signatures::Strict;
    std::optional<Certificate> certificate = {};  // if set, the backend uses https and wss
  };
  Backend() : Backend(Options()) {}
  explicit Backend(Options options);  // throws std::system_error if the port is taken, or the folder in use
  ~Backend();

  const std::string& Url() const { return url_; }  // "http://127.0.0.1:8090"
  const Options& Settings() const { return options_; }
  const engine::FileSet& Downloads() const { return content_; }  // the files offered below "/content/"

  // Makes the next requests of a route fail, or changes their replies.
  struct Fault {
    std::string route = {};  // "/auth/login"
    int times = 1;
    int status = 200;         // HTTP status; if it is not 200, or `reply` has an "err", the request has no effect
    engine::Json reply = {};  // members that replace the reply's: {"err": "...", "result": {"banned": true}}
    int delayMS = 0;          // before the reply
    ReplyForm form = ReplyForm::Plain;
  };
  void AddFault(Fault fault);
  std::optional<Fault> TakeFault(std::string_view route);  // uses up one fault that was planned for this route

  // Sends {"component", "message", "payload"} to a player, or to everybody by default, and again after each reconnect
  // until the client acknowledges it. With an empty "id" it is sent only once, to connected players.
  void Push(const engine::Json& push, std::int64_t uid = Call::kEverybody);
  bool IsConnected(std::int64_t uid) const;  // whether the player is connected; kEverybody: whether anyone is
  void DropSockets();                        // closes all sockets without notice, like a network failure

  // Replaces a file of the game's data, such as "UnitConfigs.csv" of the set "rules", or adds one. The backend uses
  // it immediately, clients after their next login, or when a push tells them to refresh the set.
  void SetFile(std::string_view set, const std::string& name, std::string text);

  // Returns the time that clients receive with each reply, in seconds since 1970.
  std::int64_t Now() const { return NowMS() / 1000; }
  std::int64_t NowMS() const;  // the same in milliseconds
  // Advances the clock to `time`. First runs all events that are due by then, in order and each at its own time.
  void RunUntil(std::int64_t time);
  void AddTime(std::int64_t seconds);  // moves the clock by this time, like RunUntil; may be negative

  // Runs `step` like a handler: all of its changes are saved, or none. Throws what `step` throws, or if saving fails.
  // Within a handler it becomes a part of that handler's call. Does nothing while the backend shuts down.
  void Transact(const std::function<void(Call&)>& step);

  // Returns the last 10,000 requests of clients, in order: {"method", "path", "data", "verdict"}. The verdict on valid
  // ones is "ok". Messages on the push socket have an empty method, and their route as path. Large requests are listed
  // without their data.
  engine::Json Calls() const;
  // Returns a copy of a part of the state, such as "market".
  engine::Json State(std::string_view part);
  engine::Json State(std::int64_t uid);  // returns a player's part, which Players.h describes
  // Changes the member at a dotted path in a part of the state, or in a player's part.
  void SetState(std::string_view part, std::string_view path, const engine::Json& value);
  void SetState(std::int64_t uid, std::string_view path, const engine::Json& value);

 private:
  friend class Call;
  struct Reply {
    int status = 200;
    std::string text = {};
    std::string_view type = "application/json";
  };
  struct Socket {
    Outbox* outbox = nullptr;
    bool isRegistered = false;                        // whether the client listens to messages about the world
    std::vector<Call::Message> waitingMessages = {};  // messages about the world, held back until `isRegistered`
  };
  void Serve(const HttpRequest& request, HttpResponse& response);
  void SendFile(const HttpRequest& request, HttpResponse& response) const;
  void SendStatus(HttpResponse& response);
  Reply HandleRequest(const HttpRequest& request, Fault& fault);
  engine::Json RunRoute(const std::string& name, const std::string& id, Call& call);
  bool NeedsCorrections(std::int64_t uid, bool isRefused);
  engine::Json Corrections(std::int64_t uid);
  bool IsSigned(const HttpRequest& request, const engine::Json& query) const;
  engine::Json FindAnswered(const std::string& id, std::int64_t uid);  // the earlier reply; null if the request is new
  void RecordCall(std::string_view method, std::string_view path, const engine::Json& data, std::size_t size,
                  std::string_view verdict);

  bool RunDueEvents();
  bool RunCall(Call& call, const std::function<void()>& step);  // returns whether `step` changed anything
  void Rollback(Call& call);

  void SetClockOffsetMS(std::int64_t milliseconds);  // call it only within RunCall
  void AddTimeMS(std::int64_t milliseconds);
  void RunEventsUntil(std::int64_t until);
  void RunClock();

  // Returns the uid of the player who opens the socket. Returns 0 if it has rejected the request.
  std::int64_t AuthenticateSocket(const HttpRequest& request, HttpResponse& response);
  void ServeSocket(const HttpRequest& request, HttpResponse& response);
  void ServeBattle(const HttpRequest& request, HttpResponse& response);
  void ServeChat(const HttpRequest& request, HttpResponse& response);
  void OnMessage(std::int64_t uid, std::string_view message);
  void Register(std::int64_t uid);

  const Options options_;
  const std::shared_ptr<const engine::FileSet> package_;
  const engine::Folder content_;
  const engine::Bytes key_;
  std::string url_;

  std::mutex faultsMutex_;  // protects only the faults; no other lock is taken while it is held
  std::vector<Fault> faults_;

  // Held while a handler runs, but never while waiting for a client: outboxes do that on their own threads.
  mutable std::recursive_mutex mutex_;  // protects everything below
  standins::State state_;
  Schedule schedule_{state_};
  Call* currentCall_ = nullptr;
  std::atomic<std::int64_t> clockOffsetMS_ = 0;
  std::deque<std::string> calls_;
  std::deque<std::pair<std::string, engine::Json>> answeredRequests_;  // replies by nonce, the latest last
  std::map<std::int64_t, Socket> sockets_;                             // by uid
  // Times of the clients' last corrections, by uid.
  std::map<std::int64_t, std::chrono::steady_clock::time_point> lastCorrections_;

  std::condition_variable_any clockChanged_;
  std::int64_t nextWakeUpMS_ = 0;  // time until which the clock's thread sleeps, in milliseconds
  bool isEnding_ = false;
  Call::Services services_;  // destroyed before the members above, which their threads use
  std::atomic<bool> isReady_ = false;
  HttpServer server_;  // destroyed before the members above, which its threads use
  std::thread clock_;
};

}  // namespace standins
