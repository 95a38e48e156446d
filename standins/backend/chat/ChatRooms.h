#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"
#include "standins/backend/ServerWebSocket.h"

namespace standins {

// The chat server, to which clients connect under "/chat". The latest messages of a room are in "chat-ROOM", older ones
// in parts whose names begin with "chat-ROOM/". A message is stored before anybody gets it, and only once, even if its
// sender retries.
class ChatRooms : public Service {
 public:
  static constexpr std::string_view kProtocol = "io.zentro.chat";
  // All rooms have names like "general--1". Clients only show the part before kSplit.
  static constexpr std::string_view kSplit = "--", kPostfix = "--1";

  void Serve(Backend& backend, ServerWebSocket& socket, std::int64_t uid);  // blocks until the connection closes
  void DropSockets();
  // Unsubscribes the player from rooms that they are no longer in.
  void RemoveFromOldRooms(Call& call, std::int64_t uid);

  // Returns what a client needs to connect: the address, and the player's rooms.
  static engine::Json ConnectionSettings(Call& call, std::string_view token);
  static std::vector<engine::Json> MessagesIn(Call& call, const std::string& room);  // the oldest first
  // Posts a message from a player, or from the server itself if `uid` is 0. Attributes are not checked, so never pass
  // on attributes that a client has sent. Returns the message's id.
  std::string PostMessage(Call& call, std::int64_t uid, const std::string& room, std::string_view text,
                          engine::Json attributes = engine::Json::Table());
  // Counts a message by the player. Refuses the call and returns false if they have posted too many in a short time.
  bool CountMessage(Call& call);
  // Posts a paid message by the player to everybody.
  void Shout(Call& call, std::string_view text);
  // Posts in an alliance's chat what a member has done, such as "alliance-join".
  void Report(Call& call, std::int64_t aid, std::int64_t uid, std::string_view event,
              const engine::Json& data = engine::Json::Table());
  void Report(Call& call, std::string_view room, std::int64_t uid, std::string_view event, const engine::Json& data);
  void Clear(Call& call, const std::string& room);
  // Removes all rooms whose names begin with `start`, with their messages.
  static void RemoveRooms(Call& call, std::string_view start);
  static bool IsBanned(Call& call, std::int64_t uid, std::string_view roomType);

 private:
  struct Client;
  struct Room;

  static std::vector<Room> RoomsOf(Call& call, const engine::Json& player);
  static bool CanPost(Call& call, std::string_view roomType, std::string_view text);
  // Returns false if the connection must end.
  bool OnMessage(Backend& backend, Client& client, const engine::Json& message);
  engine::Json HandleMethod(Call& call, Client& client, std::string_view method, const engine::Json& args);
  engine::Json Join(Call& call, Client& client, const std::string& room, const engine::Json& options);
  engine::Json Send(Call& call, Client& client, const Room& room, const engine::Json& args);
  static void ArchiveOlderHalf(Call& call, const std::string& room, engine::Json items);
  void NotifyRoom(Call& call, const std::string& room, const engine::Json& item);

  std::map<std::int64_t, std::deque<std::int64_t>> messageTimes_;  // times of each player's latest messages
  std::mutex mutex_;                                               // guards everything below
  std::set<Client*> clients_;
};

}  // namespace standins
