#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"
#include "standins/backend/Players.h"
#include "standins/backend/Schedule.h"
#include "standins/backend/State.h"

namespace standins {

class Backend;
class Call;

// Data that a family of routes keeps in its own data structures rather than in the saved trees, such as which player
// watches which part of the map, or the current battles. There is one instance of each class, from its first use until
// the backend ends. Periodic work schedules its next step with Call::Later; threads of a service use Backend::Transact.
class Service {
 public:
  virtual ~Service() = default;
  // Reads its state from the trees. Called before its first use, and again after a call that used it has failed.
  virtual void Load(Call&) {}
};

// A request, a message on the push socket or an event, as its handler receives it. Handlers run one after the other.
// When one returns, all of its changes to trees, pushes and events are saved; if it refuses or throws, or the disk is
// full, all of them are undone.
class Call {
 public:
  // The request. Its sender has been verified, and it has not been answered before.
  std::string pathSuffix;  // the part of the path that matches the * of the route
  // The body of a POST, the query of a GET, the content of a message, or the data of an event. In a query numbers are
  // strings; Dot::Long("uid", call.data) reads both.
  engine::Json data;
  engine::Json player;    // the player who sent the request or scheduled the event; null on public routes
  std::string token;      // identifies the player's session
  const std::string url;  // address of this backend: "http://127.0.0.1:8090"
  std::int64_t Uid() const { return standins::Uid(player); }  // 0 if `player` is null

  // The data of the backend. Trees are changed in place, and are valid until the handler returns.
  Players players;
  State& state;                    // shared by all players: state["market"]
  const engine::FileSet& package;  // files of the game; handlers cannot load assets, which need the main thread
  Backend& backend;                // for threads of a Service
  std::int64_t Now() const { return nowMS_ / 1000; }  // time of the request, or when the event was due
  std::int64_t NowMS() const { return nowMS_; }

  // The reply.
  engine::Json result = engine::Json::Table();
  engine::Json error;                 // null on success; set by Refuse
  std::optional<engine::Bytes> file;  // raw bytes to send instead of a result or an error; only for a GET
  int status = 200;                   // HTTP status, such as 404 for a missing file

  // Refuses the request with a message, which is localized if `reason` is a text id. The session continues.
  void Refuse(std::string_view reason = "ID_ZENTRO_ERROR_UNKNOWN", engine::Json details = engine::Json::Table());

  static constexpr std::int64_t kEverybody = -1;  // in place of a uid
  // Sends a push to a manager of the client. The player of this call receives it before the result; others immediately,
  // or when they reconnect.
  void Push(std::string_view component, std::string_view message, engine::Json payload);
  void Push(std::int64_t uid, std::string_view component, std::string_view message, engine::Json payload);
  // Sends a message about the world, such as "sectorsChanged", but only if the player is connected now. A client that
  // is still loading receives it after its "register".
  void Notify(std::int64_t uid, std::string_view type, const engine::Json& payload);

  // Runs `step` as soon as the changes of this call are saved, before any other call. Use it to send on sockets other
  // than the push socket. It must not throw, nor wait for a client.
  void AfterCommit(std::function<void()> step) { afterCommit_.push_back(std::move(step)); }

  using Handler = void (*)(Call&);
  // Schedules an event: a handler that a table of routes lists as an EVENT, with `data` and the player of this call.
  // The returned number can cancel it.
  std::int64_t Later(double seconds, Handler event, const engine::Json& data = {});
  std::int64_t AtMS(std::int64_t timeMS, Handler event, const engine::Json& data = {});
  // Like Later, for events that schedule themselves repeatedly. If this event runs late, `seconds` count from the
  // current time, so that missed repetitions are skipped.
  std::int64_t LaterFromNow(double seconds, Handler event, const engine::Json& data = {});
  // Whether this is an event that was due over a minute ago, because the computer was asleep or the backend not
  // running. For such an event, IsConnected may be outdated: it still counts players who were connected before the
  // computer slept.
  bool IsLate() const;
  void Cancel(std::int64_t number) { schedule_.Remove(number); }

  // Returns the one instance of a Service.
  template <class T>
  T& Get() {
    ServiceEntry& entry = services_[typeid(T)];
    if (!entry.service) entry.service = std::make_unique<T>();
    return static_cast<T&>(LoadService(entry));
  }

 private:
  friend class Backend;
  struct ServiceEntry {
    std::unique_ptr<Service> service;
    bool isLoaded = false;
  };
  using Services = std::map<std::type_index, ServiceEntry>;
  struct Message {
    std::int64_t uid;
    std::string header, text;
    bool isAboutWorld = false;  // waits until the client has registered for the world
  };
  Call(Backend& backend, std::int64_t nowMS);
  Service& LoadService(ServiceEntry& entry);
  void Send(std::int64_t uid, engine::Json push);

  const std::int64_t nowMS_;
  Schedule& schedule_;
  Services& services_;
  std::vector<ServiceEntry*> usedServices_;
  engine::Json refusal_;  // the result in case of an error, because the handler may still change `result`
  std::optional<std::int64_t> replyTo_;  // uid of the player who waits for the reply; 0 during a sign-in
  engine::Json replyPushes_ = engine::Json::List();
  std::vector<Message> messages_;  // to send on the push sockets
  std::vector<std::function<void()>> afterCommit_;
  // The reply, in case the client repeats the request. It is saved only along with other changes to the state.
  std::string savedReplyName_;
  engine::Json savedReply_;
};

}  // namespace standins
