// Requests around the chat: private rooms, friends, translations and bans.

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "engine/core/Find.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

void SendChatSettings(Call& call) { call.result = ChatRooms::ConnectionSettings(call, call.token); }

// ---- Private rooms

std::vector<std::int64_t> UidsOf(const Json& uids) {
  std::vector<std::int64_t> others;
  for (const Json& uid : uids.Items()) others.push_back(Dot::Long("", uid));
  return others;
}

// Returns the name by which clients find the room: the uids, sorted like in clients, which compare only the lowest 32
// bits of their difference.
std::string PrivateRoomName(std::vector<std::int64_t> uids) {
  const auto isBefore = [](std::int64_t a, std::int64_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a - b)) < 0;
  };
  for (auto next = uids.begin(); next != uids.end(); ++next) {
    for (auto at = next; at != uids.begin() && isBefore(*at, *(at - 1)); --at) std::swap(*(at - 1), *at);
  }
  return fmt::format("{}{}", fmt::join(uids, ","), ChatRooms::kPostfix);
}

void CreatePrivate(Call& call) {
  constexpr std::size_t kMaxMembers = 10;
  constexpr std::int64_t kMaxOpened = 100;  // per player, because each room is also listed for its other members
  const std::vector<std::int64_t> uids = UidsOf(call.data["uids"]);
  const bool isIncluded = engine::Contains(uids, call.Uid());
  if (!isIncluded || uids.size() < 2 || uids.size() > kMaxMembers) return call.Refuse();
  for (const std::int64_t uid : uids) {
    if (FindOrCreatePlayer(call, uid).IsNull() || std::ranges::count(uids, uid) > 1) return call.Refuse();
  }
  const std::string room = PrivateRoomName(uids);
  if (call.state["chat-private"].Has(room)) return;
  const std::int64_t openedCount = call.player["roomsOpened"].Integer();
  if (openedCount >= kMaxOpened) return call.Refuse();
  call.player.Set("roomsOpened", openedCount + 1);
  call.state["chat-private"].Set(room, Json(uids));
  for (const std::int64_t uid : uids) {
    FindOrAddList(FindOrCreatePlayer(call, uid), "privateRooms").Append(room);
    call.Push(uid, "ChatManager", "private-channel-update", Json::Table());
  }
}

void NotifyOfTyping(Call& call) {
  const std::string room = Dot::String("channelId", call.data);
  const std::vector<std::int64_t> members = UidsOf(call.state["chat-private"][room]);
  if (!engine::Contains(members, call.Uid())) return;
  const Json push = Json::Table({{"id", ""},  // without an id, the push is not stored for players who are offline
                                 {"component", "ChatManager"},
                                 {"message", "private-channel-istyping"},
                                 {"payload", Json::Table({{"uid", call.Uid()}, {"channelId", room}})}});
  for (const std::int64_t uid : members) {
    if (uid != call.Uid()) call.backend.Push(push, uid);
  }
}

// ---- Friends

// Updates one player's lists: "friends" has all friends, and "addedBy" only friends who have added the player.
void UpdateFriendLists(Call& call, Json player, std::int64_t uid, bool isFriend, bool hasAdded) {
  if (player.IsNull()) return;
  for (const auto& [list, isListed] : {std::pair("friends", isFriend), std::pair("addedBy", isFriend && hasAdded)}) {
    Json otherUids = Json::List();
    for (const Json& each : player[list].Items()) {
      if (each.Integer() != uid) otherUids.Append(each);
    }
    if (isListed) otherUids.Append(uid);
    player.Set(list, otherUids);
  }
  call.Push(Uid(player), "ChatManager", isFriend ? "add-friend" : "remove-friend", Json::Table({{"uid", uid}}));
}

void SetFriend(Call& call, std::int64_t uid, bool isFriend) {
  UpdateFriendLists(call, call.player, uid, isFriend, /*hasAdded=*/false);
  UpdateFriendLists(call, FindOrCreatePlayer(call, uid), call.Uid(), isFriend, /*hasAdded=*/true);
}

// Counts a friend whom the player adds. Returns false if there were too many today.
bool CountFriend(Call& call) {
  constexpr std::int64_t kMaxPerDay = 50;
  Json friendsAdded = FindOrAddTable(call.player, "friendsAdded");
  const std::int64_t today = call.Now() / Hux::Time::kSecondsPerDay;
  const std::int64_t count = friendsAdded["day"] == today ? friendsAdded["count"].Integer() : 0;
  friendsAdded.Set("day", today);
  friendsAdded.Set("count", count + 1);
  return count < kMaxPerDay;
}

// Adds or removes a friend, in the lists of both players. Players are not asked before somebody adds them. So if the
// player's list is full, a friend who has added the player makes room for the new friend.
void ChangeFriends(Call& call, bool isFriend) {
  constexpr std::size_t kMaxFriends = 50;
  const std::int64_t uid = call.Uid();
  const std::int64_t target = Dot::Long("target", call.data);
  const Json other = FindOrCreatePlayer(call, target);
  if (other.IsNull() || target == uid) return call.Refuse();
  const std::vector<std::int64_t> friends = UidsOf(call.player["friends"]);
  if (engine::Contains(friends, target) == isFriend) return;
  if (isFriend) {
    if (other["friends"].Size() >= kMaxFriends || !CountFriend(call)) return call.Refuse();
    if (friends.size() >= kMaxFriends) {
      const std::vector<std::int64_t> addedBy = UidsOf(call.player["addedBy"]);
      if (addedBy.empty()) return call.Refuse();
      SetFriend(call, addedBy.front(), /*isFriend=*/false);
    }
  }
  SetFriend(call, target, isFriend);
}

// Translates only lines of the computer players, which exist in all languages. Clients send a two-letter code, which
// does not say how a player writes Chinese, so the player's own language takes precedence if it matches.
void Translate(Call& call) {
  const std::string language = Dot::String("toLang", call.data);
  const std::string_view ownLanguage = call.player["lang"].Text();
  const std::string text = call.Get<ChatTexts>().Translate(Dot::String("text", call.data),
                                                           ownLanguage.starts_with(language) ? ownLanguage : language);
  call.result = text.empty() ? Json::Table() : Json::Table({{language, text}});
}

// ---- Shouts

void BuyShout(Call& call, const Json& command) {
  const std::int32_t cost = BalanceDataFacade::Instance().global_values().ChatShoutCost;
  if (!Pay(call, {{"res", "hc", cost}})) return call.Refuse();
  call.Get<ChatRooms>().Shout(call, Dot::String("message", command));
}

// ---- Scripts

// {"uid": 4, "room": "general", "text": "Hello"} posts a message; "ban": {"type": "global", "expiry": -1} bans the
// player, and "clear" empties the room. Without any of these it returns the messages of the room.
void ChangeChatByScript(Call& call) {
  ChatRooms& rooms = call.Get<ChatRooms>();
  const std::string room = Dot::String("room", call.data, "general") + std::string(ChatRooms::kPostfix);
  const std::int64_t uid = Dot::Long("uid", call.data);
  if (const Json& ban = call.data["ban"]; ban.IsTable()) {
    FindOrAddTable(FindOrCreatePlayer(call, uid), "chat_ban").Set(ban["type"].Text(), ban["expiry"]);
    return call.Push(uid, "ChatManager", "ban-update", ban);
  }
  if (call.data.Has("clear")) return rooms.Clear(call, room);
  call.result = call.data.Has("text") ? Json(rooms.PostMessage(call, uid, room, call.data["text"].Text()))
                                      : Json(ChatRooms::MessagesIn(call, room));
}

const Routes routes({{"POST /chat/token", SendChatSettings},
                     {"POST /chat_nox/createprivate", CreatePrivate},
                     {"POST /chat_nox/pingprivate", [](Call&) {}},
                     {"POST /chat_nox/broadcast_is_typing", NotifyOfTyping},
                     {"POST /chat/inviteFriend", [](Call& call) { ChangeFriends(call, /*isFriend=*/true); }},
                     {"POST /chat/removeFriend", [](Call& call) { ChangeFriends(call, /*isFriend=*/false); }},
                     {"POST /translation/translate", Translate},
                     {"POST /world/zindleCommand/Player/BuyShout", DoCommand<BuyShout>},
                     {"SCRIPT chat", ChangeChatByScript}});

}  // namespace
}  // namespace standins
