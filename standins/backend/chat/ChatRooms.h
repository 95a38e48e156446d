#pragma once

#include <deque>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"
#include "standins/backend/MessageSocket.h"

namespace standins {

// The chat server: its clients connect under "/chat". What was said last in a room is its list in "chat-ROOM", what was
// said before in parts of their own behind that name. Each message is stored before anybody hears of it, and once,
// however often its sender tries.
class ChatRooms : public Service {
 public:
  static constexpr std::string_view kProtocol = "io.zentro.chat";
  static constexpr std::string_view kSplit = "--", kPostfix = "--1";  // behind the names that people read

  void Serve(Backend& backend, MessageSocket& socket, std::int64_t uid);  // on its thread, until it has ended
  void DropSockets();
  void ShutOut(Call& call, std::int64_t uid);  // of the rooms that he is no longer in, whatever his client does

  // What a client needs to come here: its address, and the rooms that the player is in.
  static engine::Json SettingsFor(Call& call, std::string_view token);
  static std::vector<engine::Json> SaidIn(Call& call, const std::string& room);  // the oldest first
  // Anybody, or with uid 0 the server itself, says something there; the server alone writes attributes as it likes.
  // Returns the message's id.
  std::string Say(Call& call, std::int64_t uid, const std::string& room, std::string_view text,
                  engine::Json attributes = engine::Json::Table());
  // Whether the player may have others read one thing more just now. Else it is refused.
  bool KeepsPace(Call& call);
  // The player has paid for it: everybody reads it.
  void Shout(Call& call, std::string_view text);
  // The members of an alliance read what one of them has done, such as "alliance-join".
  void Report(Call& call, std::int64_t aid, std::int64_t uid, std::string_view event,
              const engine::Json& data = engine::Json::Table());
  void Report(Call& call, std::string_view room, std::int64_t uid, std::string_view event, const engine::Json& data);
  void Clear(Call& call, const std::string& room);
  void RemoveRoomsOf(Call& call, std::int64_t aid);  // with all that was said there
  static bool IsBanned(Call& call, std::int64_t uid, std::string_view roomType);

 private:
  struct Client;
  struct Room;

  static std::vector<Room> RoomsOf(Call& call, const engine::Json& player);
  static bool MaySay(Call& call, std::string_view roomType, std::string_view text);
  bool Hear(Backend& backend, Client& client, const engine::Json& message);  // false: the connection is to end
  engine::Json Do(Call& call, Client& client, std::string_view what, const engine::Json& args);
  engine::Json Join(Call& call, Client& client, const std::string& room, const engine::Json& options);
  engine::Json Send(Call& call, Client& client, const Room& room, const engine::Json& args);
  static void MoveOn(Call& call, const std::string& room, engine::Json items);
  void Tell(Call& call, const std::string& room, const engine::Json& item);

  std::map<std::int64_t, std::deque<std::int64_t>> saidAt_;  // when each player has said his last messages
  std::mutex mutex_;                                         // of all below
  std::set<Client*> clients_;
};

}  // namespace standins
