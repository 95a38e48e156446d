#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {

struct Config;
class Hub;

// A service of the backend client. The hub makes each once, in a fixed order, and keeps them as long as it lives; it
// tells them of logins, pauses and pushes. Main thread.
class Manager {
 public:
  using Json = engine::Json;

  Manager() = default;
  virtual ~Manager() = default;
  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

  virtual void Initialize(const Config& config) = 0;
  virtual void OnLoggedIn() {}  // every sub-system is connected
  virtual void OnEnteredBackground() {}
  virtual void OnEnteredForeground() {}

  // On the way to a login: data that comes before all other; the login waits until it was dealt with.
  virtual void PreLoginData(const Json& /*data*/) {}
  virtual bool IsPreLoginDataComplete() { return true; }
  virtual Json GetLoginInitData() { return {}; }  // a table that goes with the first request of a run

  // A push from the backend that names this manager: it goes to who takes it by On. Who cares for the channel it came
  // on overrides the second. What they throw is logged, and costs nobody else his push.
  virtual void Async(const std::string& message, const Json& payload);
  virtual void AsyncOnChannel(const std::string& /*channel*/, const std::string& message, const Json& payload) {
    Async(message, payload);
  }

  virtual int Version() const { return 1; }  // of what it understands
  virtual std::string Name() const;          // its class's, without namespaces
  virtual std::string CacheName() const;     // the preference that keeps its cache
  virtual void Dispose() {}                  // the hub ends; its endpoint and managers are still there

 protected:
  // Takes the pushes of that name, in any letter case, as the records that they bring:
  //
  //   AlliancesManager() { On<Alliance>("update", &AlliancesManager::OnUpdate); }
  template <class Record, class Owner, class Parameter>
  void On(std::string_view message, void (Owner::*method)(Parameter)) {
    Take(message, [owner = static_cast<Owner*>(this), method, name = std::string(message)](const Json& payload) {
      (owner->*method)(engine::ReadRecord<Record>(payload, name));
    });
  }

  static Zentro::Hub& Hub();
  static Coroutines::RoutineHandle StartRoutine(Coroutines::Routine routine);  // it ends with the hub

  // A value that outlives the run. Null when there is none, or it is damaged.
  void SaveCache(const Json& value) const;
  Json LoadCache() const;

 private:
  using Taker = std::function<void(const Json& payload)>;
  void Take(std::string_view message, Taker taker);  // throws for a second one

  std::map<std::string, Taker> takers_;  // by the names of messages, in lower case
};

}  // namespace Hux::Zentro
