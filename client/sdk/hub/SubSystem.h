#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

enum class SubSystemState { Disconnected = 0, Connecting = 1, Connected = 2, Error = 3 };

// A manager that takes part in every login. After Connect, its state must become Connected or Error, immediately
// or later, because the hub waits for all sub-systems.
class SubSystem : public Manager {
 public:
  SubSystemState State() const { return _state; }
  void SetState(SubSystemState state) { _state = state; }

  virtual void Connect() = 0;  // called when the session's data is available
  virtual void Disconnect(bool isLogout) = 0;
  virtual bool IsHavingNetworkProblems() const { return false; }
  virtual void Startup() {}  // called once, while the game starts

 protected:
  void FatalError(const std::string& error);  // ends the session

  // Wraps a callback so that it is dropped if the session or login has ended by the time of the reply: the next player
  // may be a different one.
  using OnReply = Action<const std::string&, const Json&>;
  static OnReply InSession(OnReply callback);

 private:
  SubSystemState _state = SubSystemState::Disconnected;
};

}  // namespace Hux::Zentro
