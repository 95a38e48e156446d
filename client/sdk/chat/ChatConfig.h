#pragma once

#include <memory>

namespace Hux::Zentro {

class ChatListener;

struct ChatConfig {
  std::shared_ptr<ChatListener> Listener = DefaultListener();  // hears what happens there
  int ChatListRecent = 10;                                     // so many messages are asked for at once
  int ChatListPrune = 100;                                     // and so many are kept of each room

 private:
  static std::shared_ptr<ChatListener> DefaultListener();
};

}  // namespace Hux::Zentro
