#pragma once

#include <cstdint>
#include <string>

#include "client/sdk/chat/ChatItem.h"

namespace Hux::Zentro {

// A room of the chat, with what is known of what was said there.
struct ChatRoom {
  ChatRoom(std::string roomName, std::string roomType, std::size_t capacity, engine::Json roomAttributes)
      : name(std::move(roomName)), type(std::move(roomType)), attributes(std::move(roomAttributes)), list(capacity) {}
  void Update(const engine::Json& entry);  // of the settings
  void ClearRoom() { list.clear(); }

  std::string name, type, welcome, title;
  engine::Json attributes;  // go with each message that is sent there
  ChatList list;
};

// Who may not speak in rooms of a type, and until when.
struct ChatRoomBan {
  std::string type;
  std::int32_t expiry = 0;  // in seconds; below 0: for ever, 0: not at all

  bool IsBanActive() const;
  bool IsBanPermanent() const { return expiry < 0; }
  std::int32_t GetExpiryCountdown() const;  // seconds; 0 also where it never ends
};

}  // namespace Hux::Zentro
