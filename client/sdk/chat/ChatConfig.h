#pragma once

#include <memory>

namespace Hux::Zentro {

class ChatListener;

struct ChatConfig {
  std::shared_ptr<ChatListener> Listener = DefaultListener();  // notified of everything that happens in the chat
  int ChatListRecent = 10;                                     // messages per request
  int ChatListPrune = 100;                                     // maximum number of messages kept in each room

 private:
  static std::shared_ptr<ChatListener> DefaultListener();
};

}  // namespace Hux::Zentro
