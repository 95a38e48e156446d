#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <utility>

#include "client/sdk/chat/ChatItem.h"

namespace Hux::Zentro {

// A chat room with its known messages.
struct ChatRoom {
  ChatRoom(std::string roomName, std::string roomType, std::size_t capacity, engine::Json roomAttributes)
      : name(std::move(roomName)), type(std::move(roomType)), attributes(std::move(roomAttributes)), list(capacity) {}
  void Update(const engine::Json& entry);  // `entry` is the room's entry in the settings
  void ClearRoom() { list.clear(); }

  std::string name, type, welcome, title;
  engine::Json attributes;  // added to each message that is sent to the room
  ChatList list;
};

// A ban that keeps the player from writing in rooms of a type.
struct ChatRoomBan {
  std::string type;
  std::int32_t expiry = 0;  // in seconds; negative: permanent, 0: not banned

  bool IsBanActive() const;
  bool IsBanPermanent() const { return expiry < 0; }
  std::int32_t GetExpiryCountdown() const;  // in seconds; also 0 if permanent
};

}  // namespace Hux::Zentro
