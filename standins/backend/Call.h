#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/core/Bytes.h"
#include "standins/backend/Players.h"
#include "standins/backend/Schedule.h"
#include "standins/backend/State.h"

namespace standins {

class Backend;
class Call;

// What a family holds in structures of its own in place of trees, such as who looks at which part of the map, or the
// battles under way. There is one of each class, from its first use until the backend ends. What moves in steps plans
// the next one by Call::Later while there is any; a thread of its own enters by Backend::Act.
class Service {
 public:
  virtual ~Service() = default;
  // Takes over what the trees say: before its first use, and before the next one after a call that used it has failed.
  virtual void Load(Call&) {}
};

// One request, one message on the push socket or one event, for the handler that deals with it. One comes after the
// other. When the handler returns, all that it did to trees, pushes and events holds and is kept; when it refuses or
// throws, or the disk is full, nothing of it has happened.
class Call {
 public:
  // What was asked. It has come from whom it says and has not been answered before.
  std::string rest;       // of the path, where the route has its *
  // The body of a POST, the query of a GET, the table of a message, what an event was given. In a query numbers are
  // texts too: Dot::Long("uid", call.data) reads both.
  engine::Json data;
  engine::Json player;    // whose session it is, or who planned the event. Null for routes that anybody may call
  std::string token;      // of that session
  const std::string url;  // of this backend: "http://127.0.0.1:8090"

  // What the backend knows. Trees are changed in place, and good until the handler returns.
  Players players;
  State& world;                    // shared by all: world["market"]
  const engine::FileSet& package;  // the files that ship with the game. Its objects belong to the client's main thread
  Backend& backend;                // for threads of a Service
  std::int64_t Now() const { return nowMS_ / 1000; }  // when an event was due, however late it is
  std::int64_t NowMS() const { return nowMS_; }

  // What is answered.
  engine::Json result = engine::Json::Table();
  engine::Json error;                 // null: it went well. Refuse sets it
  std::optional<engine::Bytes> file;  // in place of these two: bytes that go out as they are, for a GET
  int status = 200;                   // of HTTP, such as 404 for a file that is not there

  // Says no, in the player's language when `why` names a text. His session goes on.
  void Refuse(std::string_view why = "ID_ZENTRO_ERROR_UNKNOWN", engine::Json details = engine::Json::Table());

  // Tells a manager of the client. The player of the call hears it before the result; others at once, or when they are
  // back.
  static constexpr std::int64_t kEverybody = -1;
  void Push(std::string_view component, std::string_view message, engine::Json payload);
  void Push(std::int64_t uid, std::string_view component, std::string_view message, engine::Json payload);
  // Tells who is connected now, on the route of the world, and nobody later: "sectorsChanged".
  void Tell(std::int64_t uid, std::string_view type, const engine::Json& payload);

  // Runs at once when all that this call has done holds, and before any other call: for sockets that are not the push
  // socket. It must not throw, nor wait for a client.
  void Afterwards(std::function<void()> step) { afterwards_.push_back(std::move(step)); }

  // Has a handler called that a table of routes lists as an event, with `data` and the player of this call. The number
  // takes it off again.
  using Handler = void (*)(Call&);
  std::int64_t Later(double seconds, Handler event, const engine::Json& data = {});
  std::int64_t AtMS(std::int64_t moment, Handler event, const engine::Json& data = {});
  void Cancel(std::int64_t number) { schedule_.Remove(number); }

  template <class T>
  T& Get() {
    ServiceEntry& entry = services_[typeid(T)];
    if (!entry.service) entry.service = std::make_unique<T>();
    return static_cast<T&>(Use(entry));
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
  };
  Call(Backend& backend, std::int64_t nowMS);
  Service& Use(ServiceEntry& entry);
  void Send(std::int64_t uid, engine::Json push);

  const std::int64_t nowMS_;
  Schedule& schedule_;
  Services& services_;
  std::vector<ServiceEntry*> used_;
  engine::Json refusal_;  // the result of what went wrong, whatever the handler does to that of a success
  std::optional<std::int64_t> replyTo_;  // who asked, if anybody did; 0: who signs in by it
  engine::Json replyPushes_ = engine::Json::List();
  std::vector<Message> messages_;  // to sockets
  std::vector<std::function<void()>> afterwards_;
  std::string noteName_;           // a part of the state that is kept when anything else has changed
  engine::Json note_;
};

}  // namespace standins
