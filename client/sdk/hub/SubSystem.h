#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

enum class SubSystemState { Disconnected = 0, Connecting = 1, Connected = 2, Error = 3 };

// A manager that takes part in every login: after Connect, sooner or later, it becomes Connected, or Error. The hub
// waits for all of them. What takes longer than a minute, and is neither a request nor a download, says
// Hub::OnLoginProgress now and then, or the login fails.
class SubSystem : public Manager {
 public:
  SubSystemState State() const { return _state; }
  void SetState(SubSystemState state) { _state = state; }

  virtual void Connect() = 0;  // the session's data is there
  virtual void Disconnect(bool isLogout) = 0;
  virtual bool IsHavingNetworkProblems() const { return false; }
  virtual void Startup() {}  // once, while the game starts

 protected:
  void FatalError(const std::string& error);  // ends the session

  // Hears the answer to a request, but not after the end of the session, or the login, that asked: the next player may
  // be another one.
  using OnAnswer = Action<const std::string&, const Json&>;
  static OnAnswer InSession(OnAnswer callback);

 private:
  SubSystemState _state = SubSystemState::Disconnected;
};

}  // namespace Hux::Zentro
