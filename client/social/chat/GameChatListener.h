#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/chat/ChatListener.h"

// Forwards chat events to the game's screens, which can subscribe before there is a chat.
class GameChatListener : public Hux::Zentro::ChatListener {
 public:
  static inline Hux::Action<> onConnected;
  static inline Hux::Action<bool> onEnabled;
  static inline Hux::Action<const std::string&> onDisconnected;
  static inline Hux::Action<const std::string&> onUpdated, onJoin, onLeave;  // the room's name

  void OnChatEnabled(bool enable) override;
  void OnConnected() override;
  void OnDisconnected(const std::string& error) override;
  void OnUpdated(const std::string& channel) override;
  void OnJoin(const std::string& channel) override;
  void OnLeave(const std::string& channel) override;
};
