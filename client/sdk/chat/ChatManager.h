#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Talks with the chat server, and holds the rooms and what was said in them.
class ChatManager : public UpdatableShell {
 public:
  bool Enabled() const { return false; }
  void Reconnect() {}  // the player is on another continent
};

}  // namespace Hux::Zentro
