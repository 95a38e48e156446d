/*
 * Runs the chat: clients join rooms, read earlier messages and send new ones over a websocket.
 * OnMessage opens a transaction for a request, and HandleMethod looks up the room among those open
 * to the player before Join or Send acts on it. Messages are part of the backend's state and
 * change within the transaction, while the connections and their rooms are guarded by the mutex.
 * New messages go out after the commit, so nobody hears of one that was not stored. Shout and
 * Report share PostMessage with Send.
 */
#include "standins/backend/chat/ChatRooms.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/Outbox.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/FriendlyBattles.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/PlayerTexts.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr std::size_t kMaxStoredMessages = 200;  // messages of each room
constexpr std::size_t kMessagesPerPart = 5;      // messages that are stored together, in one part of the state
constexpr int kMaxMessageLength = 500;

std::string RoomPart(std::string_view room) { return fmt::format("chat-{}", room); }
// Returns all parts of a room but the latest, sorted by name.
std::vector<std::string> OlderPartsOf(Call& call, std::string_view room) {
  // The slash leaves out the latest part, and other rooms whose names start alike: "chat-5/"
  // matches neither "chat-5" nor "chat-5o".
  return call.state.Names(RoomPart(room) + "/");
}

// Creates the list on first use, so a new room needs no preparation. The result refers to the
// stored list, so appending to it changes the state.
Json ItemsOf(Call& call, std::string_view room) { return FindOrAddList(call.state[RoomPart(room)], "items"); }

// Returns the text id of one of the game's emojis; empty for anything else.
std::string TextOfEmoji(const Json& emoji) {
  for (const auto& [faction, emojis] : BalanceDataFacade::Instance().balancedata->emojis) {
    if (engine::Contains(emojis, emoji.Text())) return "ID_EMOJI_" + engine::ToUpper(emoji.Text());
  }
  return "";
}

// Returns the friendly battle that a message offers the player's alliance. Null unless it is the player's own open
// challenge.
Json OfferedBattle(Call& call, std::string_view room, const Json& attributes) {
  // The client's attributes merely say which battle is meant. The details come from the challenge
  // that the backend has stored, so a client cannot offer a battle with details of its own.
  const std::string allianceRoom = fmt::format("{}{}", OwnAid(call), ChatRooms::kPostfix);
  const Json challenge = ChallengeOf(call, call.Uid());
  const bool isOpen = !challenge.IsNull() && challenge["fbId"] == attributes["data"]["fbId"];
  return attributes.Has("friendlyBattles") && room == allianceRoom && isOpen ? challenge.DeepCopy() : Json();
}

// Replaces offensive words with asterisks.
std::string MaskOffensiveWords(Call& call, std::string_view text) {
  std::string filteredText(text);
  for (const Json& word : call.Get<ChatTexts>().data["filtered"].Items()) {
    const std::size_t size = word.Text().size();
    // Searches the original but writes to the copy, so that words which overlap are both found:
    // with "abc" and "bcd" in the list, "abcd" becomes "****". Positions stay valid in both,
    // because a word is replaced by as many asterisks as it has bytes.
    for (std::size_t at = 0; at + size <= text.size(); ++at) {
      if (engine::EqualsIgnoringCase(text.substr(at, size), word.Text())) filteredText.replace(at, size, size, '*');
    }
  }
  return filteredText;
}

// Whether it is a private room in which nobody else can read: all others have started over as new players.
bool IsDeserted(Call& call, std::string_view room) {
  const Json members = call.state["chat-private"][room];
  // Rooms of other kinds have no members here. Without the check of the size they would count as
  // deserted, since all_of is true for an empty list.
  return members.Size() > 0 && std::ranges::all_of(members.Items(), [&](const Json& member) {
           return member.Integer() == call.Uid() || call.players.Find(member.Integer())["hasLeft"].Bool();
         });
}

std::string SenderNameOf(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  const std::string name = NameOf(call, uid);
  return alliance.IsNull() ? name : fmt::format("[{}] {}", alliance["tag"].Text(), name);
}

}  // namespace

// Lives in Serve for as long as the connection does. Other threads reach it through `clients_`,
// and must hold the mutex for that.
struct ChatRooms::Client {
  Client(ServerWebSocket& socket, std::int64_t uid) : uid(uid), outbox(socket) {}

  const std::int64_t uid;
  std::set<std::string> rooms = {};  // rooms whose messages it gets; guarded by the service's mutex
  Outbox outbox;                     // last, so that it is destroyed first
};

struct ChatRooms::Room {
  std::string name, type;
  Json attributes = Json::Table();
  bool isReadOnly = false;
};

// ---- Access to rooms

std::vector<ChatRooms::Room> ChatRooms::RoomsOf(Call& call, const Json& player) {
  // This list decides about access: a room that is missing here can be neither joined, read nor
  // written to by request. It is made anew for each request, so a change of alliance counts from
  // the next one.
  std::vector<Room> rooms;
  const auto add = [&](std::string_view name, std::string_view type, const Json& attributes = Json::Table()) {
    rooms.push_back({fmt::format("{}{}", name, kPostfix), std::string(type), attributes});
  };
  add("general", "global");
  const std::int64_t uid = Uid(player);
  if (const std::string faction = FactionOf(call, uid); !faction.empty()) add(faction, "global");
  if (const std::int64_t aid = Aid(AllianceOf(call, uid)); aid != 0) {
    add(std::to_string(aid), "private");
    const bool isOfficer = HasRight(call, uid, "officers_chat");
    if (isOfficer) add(fmt::format("{}o", aid), "private");
    add(fmt::format("{}announce", aid), "private");
    // Refers to the room that was added just before, so nothing may come between the two lines.
    // Members without the right can still join and read this room.
    rooms.back().isReadOnly = !isOfficer;
    for (const std::string& squad : SquadRoomsOf(call, uid)) add(squad, "private");
  }
  // These names are stored in full, so they get no postfix here. The attributes tell the client
  // who the members are.
  for (const Json& name : player["privateRooms"].Items()) {
    Json names = Json::Table();
    for (const Json& other : call.state["chat-private"][name.Text()].Items()) {
      names.Set(KeyOf(other.Integer()), Json::Table({{"name", SenderNameOf(call, other.Integer())}}));
    }
    rooms.push_back({std::string(name.Text()), "private_users", Json::Table({{"n", names}})});
  }
  return rooms;
}

Json ChatRooms::ConnectionSettings(Call& call, std::string_view token) {
  Json rooms = Json::List();
  for (const Room& room : RoomsOf(call, call.player)) {
    rooms.Append(Json::Table({{"name", room.name}, {"type", room.type}, {"attr", room.attributes}}));
  }
  const std::string_view address = std::string_view(call.url).substr(4);  // turns http into ws, and https into wss
  return Json::Table({{"url", fmt::format("ws{}/chat?t={}", address, token)},
                      {"rooms", rooms},
                      {"splitToken", kSplit},
                      {"roomPostfix", kPostfix},
                      {"client_ctr_attr", Json::Table()}});
}

bool ChatRooms::IsBanned(Call& call, std::int64_t uid, std::string_view roomType) {
  // A negative expiry is a ban without end, and 0 is no ban. A ban until 500 still holds at 499,
  // but not at 500.
  const std::int64_t expiry = call.players.Find(uid)["chat_ban"][roomType].Integer();
  return expiry < 0 || expiry > call.Now();
}

// ---- The connections

void ChatRooms::Serve(Backend& backend, ServerWebSocket& socket, std::int64_t uid) {
  Client client(socket, uid);
  {
    const std::lock_guard lock(mutex_);
    clients_.insert(&client);
  }
  while (const std::optional<std::string> message = socket.NextMessage()) {
    if (!OnMessage(backend, client, Hux::JSON::Parse(*message))) break;
  }
  // The client is a local variable, so it must leave the set before this method returns. Otherwise
  // NotifyRoom would use a dangling pointer.
  const std::lock_guard lock(mutex_);
  clients_.erase(&client);
}

void ChatRooms::RemoveFromOldRooms(Call& call, std::int64_t uid) {
  const Json player = call.players.Find(uid);
  if (player.IsNull()) return;
  std::set<std::string> ownRooms;
  // Call this after the player's alliance or rooms have changed, since it keeps what RoomsOf
  // returns now. It does not add rooms; the client has to join new ones itself.
  for (const Room& room : RoomsOf(call, player)) ownRooms.insert(room.name);
  call.AfterCommit([this, uid, ownRooms] {
    const std::lock_guard lock(mutex_);
    for (Client* client : clients_) {
      if (client->uid == uid) std::erase_if(client->rooms, [&](const auto& room) { return !ownRooms.contains(room); });
    }
  });
}

void ChatRooms::DropSockets() {
  const std::lock_guard lock(mutex_);
  for (Client* client : clients_) client->outbox.Drop();
}

// A request is [0, ID, method, arguments]; its response is [1, the same ID, error or null, result].
bool ChatRooms::OnMessage(Backend& backend, Client& client, const Json& message) {
  if (message.Size() != 4 || message[0].Integer() != 0) return true;  // a response, not a request
  const std::string method(message[2].Text());
  const Json args = message[3], id = message[1];
  // A fault is a failure to imitate, and there are three kinds. With a status other than 200, the
  // request is not handled and the connection ends. With 200 and an "err", the request is refused
  // with that text. With 200 alone, the request is handled, but the connection ends without a
  // response.
  const auto fault = backend.TakeFault("/chat/" + method);
  if (fault && fault->status != 200) return false;  // ends the connection, as if the message had been lost
  std::string refusal = fault ? std::string(fault->reply["err"].Text()) : "";
  const auto reply = [&client, id](const Json& error, const Json& result) {
    client.outbox.Post("", Hux::JSON::Stringify(Json::List({1, id, error, result})));
  };
  const bool hasSucceeded =
      refusal.empty() && engine::Guarded("handling a chat message", [&] {
        backend.Transact([&](Call& call) {
          call.player = call.players.Find(client.uid);
          const Json result = HandleMethod(call, client, method, args);
          if (!call.error.IsNull()) {
            refusal = call.error.Text();
          } else if (fault) {
            call.AfterCommit([&client] { client.outbox.Drop(); });  // done, but the sender gets no response
          } else {
            call.AfterCommit([=] { reply({}, result); });
          }
        });
      });
  // If handling failed without giving a reason, `refusal` is still empty, and the client gets the
  // general error.
  const bool isRefused = !hasSucceeded || !refusal.empty();
  if (isRefused) reply(refusal.empty() ? "ID_ZENTRO_ERROR_UNKNOWN" : refusal, {});
  return isRefused || !fault;  // with a fault, the request is done, but the connection ends without a response
}

Json ChatRooms::HandleMethod(Call& call, Client& client, std::string_view method, const Json& args) {
  if (method != "join" && method != "history" && method != "send") {  // a report, which this backend ignores
    return Json::Table({{"success", true}, {"result", Json::Table()}});
  }
  const std::string name(args[0].Text());
  const std::vector<Room> rooms = RoomsOf(call, call.player);
  const Room* room = engine::Find(rooms, name, &Room::name);
  if (!room) {
    call.Refuse("ID_CHAT_ERR_ROOM");
    return Json();
  }
  if (method == "send" && room->isReadOnly) {
    call.Refuse("ID_CHAT_ERR_BANNED");
    return Json();
  }
  return method == "send" ? Send(call, client, *room, args) : Join(call, client, name, args[1]);
}

// Subscribes the client to a room. Returns the room's latest messages or, if `options` has a "last" message, the
// messages before that one.
Json ChatRooms::Join(Call& call, Client& client, const std::string& room, const Json& options) {
  // A request for the history comes here as well and subscribes again, which changes nothing for a
  // room that is already in the set.
  call.AfterCommit([this, &client, room] {
    const std::lock_guard lock(mutex_);
    client.rooms.insert(room);
  });
  const std::vector<Json> items = MessagesIn(call, room);
  const Json& last = options["last"];
  // If the room no longer has the "last" message, the search gives the end of the list, and the
  // client gets the latest messages.
  const auto end = last.IsNull()
                       ? items.end()
                       : std::ranges::find(items, last.Text(), [](const Json& item) { return item["id"].Text(); });
  const auto limit = std::clamp<std::int64_t>(Dot::Long("limit", options, 10), 0, kMaxStoredMessages);
  Json page = Json::List();
  // Starts up to `limit` messages before the end, but not before the first one. If "last" is at
  // position 8 and the limit is 10, the page has positions 0 to 7. A negative limit gives an empty
  // page.
  for (auto item = end - std::min<std::int64_t>(limit, end - items.begin()); item != end; ++item) {
    page.Append(item->DeepCopy());
  }
  return page;
}

// The order of the checks matters. A repeated message gets its earlier id back before anything
// else can refuse it, and is neither counted nor posted again. The count comes after the other
// checks, so that messages which they refuse do not use it up.
Json ChatRooms::Send(Call& call, Client& client, const Room& room, const Json& args) {
  constexpr int kMaxIdLength = 50;
  const std::string iid = Dot::String("iid", args[2]);
  const std::string emoji = TextOfEmoji(args[2]["emoji"]);
  // A known emoji takes the place of the text. An unknown one is ignored, and the text counts.
  const std::string text = emoji.empty() ? EscapePlayerText(args[1].Text(), kMaxLines) : emoji;
  if (!IsValidLine(iid, 0, kMaxIdLength)) {
    call.Refuse();
    return Json();
  }
  if (!iid.empty()) {
    for (const Json& item : MessagesIn(call, room.name)) {
      // Clients choose this id themselves, so two players may use the same one. It identifies a
      // message only together with the sender.
      const bool isTheirs = item["uid"].Integer() == client.uid;
      // An earlier try has already posted it.
      if (isTheirs && Dot::String("iid", item["attributes"]) == iid) return item["id"];
    }
  }
  if (IsDeserted(call, room.name)) {
    call.Refuse("ID_CHAT_ERR_LEFT");
    return Json();
  }
  if (!CanPost(call, room.type, text)) return Json();
  if (!CountMessage(call)) return Json();
  ScheduleAnswer(call, client.uid, room.name);
  // Ignores other attributes from the client, which could otherwise pose as the server.
  Json attributes = room.attributes.DeepCopy();
  if (!iid.empty()) attributes.Set("iid", iid);
  if (!emoji.empty()) attributes.Set("emoji", args[2]["emoji"]);
  if (const Json battle = OfferedBattle(call, room.name, args[2]); !battle.IsNull()) {
    attributes.Set("friendlyBattles", "FBCreated");
    attributes.Set("data", battle);
  }
  return PostMessage(call, client.uid, room.name, text, attributes);
}

bool ChatRooms::CountMessage(Call& call) {
  constexpr std::size_t kMaxMessages = 30;
  constexpr std::int64_t kPeriodMS = 10'000;
  // Holds the times of the messages that were accepted in the last 10 seconds. With 30 of them,
  // the next is refused until the oldest is more than 10'000 ms old. Refused messages are not
  // added, so trying again does not prolong the wait.
  std::deque<std::int64_t>& messageTimes = messageTimes_[call.Uid()];  // over all of the player's connections
  while (!messageTimes.empty() && messageTimes.front() + kPeriodMS < call.NowMS()) messageTimes.pop_front();
  if (messageTimes.size() >= kMaxMessages) {
    call.Refuse("ID_CHAT_ERR_FAST");
    return false;
  }
  messageTimes.push_back(call.NowMS());
  return true;
}

// Whether the player may post this text in rooms of that type. Refuses the call if not.
bool ChatRooms::CanPost(Call& call, std::string_view roomType, std::string_view text) {
  if (text.empty() || TypedLength(text) > kMaxMessageLength) {
    call.Refuse("ID_CHAT_ERR_LONG");
    return false;
  }
  if (IsBanned(call, call.Uid(), roomType)) {
    call.Refuse("ID_CHAT_ERR_BANNED");
    return false;
  }
  return true;
}

void ChatRooms::Shout(Call& call, std::string_view text) {
  const std::string shownText = EscapePlayerText(text);
  // Shouts obey the same bans and length as messages in global rooms, but do not count towards the
  // limit on speed.
  if (!CanPost(call, "global", shownText)) return;
  PostMessage(call, call.Uid(), fmt::format("general{}", kPostfix), shownText, Json::Table({{"shout", true}}));
}

// ---- Messages

std::string ChatRooms::PostMessage(Call& call, std::int64_t uid, const std::string& room, std::string_view text,
                                   Json attributes) {
  // A uid of 0 means that the server speaks. This method does not check whether the speaker may
  // post, so callers must have done that.
  const Json speaker = uid == 0 ? Json() : FindOrCreatePlayer(call, uid);
  Json items = ItemsOf(call, room);
  // Ids and times never go back, even if somebody changes the clock, so everybody sees the same order.
  const std::int64_t latest = items.Size() > 0 ? items[items.Size() - 1]["ts"].Integer() : 0;
  const std::string id = std::to_string(call.state.NewId());
  // Overwrites what the attributes say about the sender. A message from the server skips this, so
  // the "uid" that Report sets, the player whom the event concerns, is kept.
  if (uid != 0) {
    attributes.Set("uid", uid);
    attributes.Set("name", speaker["user"]["name"]);
    attributes.Set("puid", speaker["user"]["puid"]);
    attributes.Set("pp", PictureOf(call, uid));
  }
  const std::string_view language = (attributes.Has("lang") ? attributes["lang"] : speaker["lang"]).Text();
  const Json item = Json::Table({{"id", id},
                                 {"channel", room},
                                 {"uid", uid},
                                 {"name", uid == 0 ? "" : SenderNameOf(call, uid)},
                                 {"text", text},
                                 {"filtered", MaskOffensiveWords(call, text)},
                                 {"attributes", attributes},
                                 {"lang", language.substr(0, 2)},  // clients compare it with their own two-letter code
                                 {"ts", std::max(latest, call.Now())}});
  items.Append(item);
  // At 10 messages, 5 move to a part of their own and 5 stay. The latest part is thus empty only
  // in a new or cleared room, and otherwise has the latest time to compare with.
  if (items.Size() >= 2 * kMessagesPerPart) ArchiveOlderHalf(call, room, items);
  NotifyRoom(call, room, item);
  return id;
}

// Moves the older half of the latest part to a part of its own. This keeps the latest part small, which each message
// rewrites.
void ChatRooms::ArchiveOlderHalf(Call& call, const std::string& room, Json items) {
  Json olderItems = Json::List();
  for (std::size_t i = 0; i < kMessagesPerPart; ++i) {
    olderItems.Append(items[0]);
    items.Remove(0);
  }
  // The new part is named after its first message, so its name differs from those of the room's
  // other parts.
  const std::string_view first = olderItems[0]["id"].Text();
  call.state[fmt::format("{}/{}", RoomPart(room), first)].Set("items", olderItems);
  const std::vector<std::string> parts = OlderPartsOf(call, room);
  // With 40 older parts of 5 messages, the limit of 200 is reached, and the first part by name is
  // emptied.
  if (parts.size() * kMessagesPerPart >= kMaxStoredMessages) call.state[parts.front()] = Json::Table();
}

std::vector<Json> ChatRooms::MessagesIn(Call& call, const std::string& room) {
  std::vector<Json> messages;
  std::vector<std::string> parts = OlderPartsOf(call, room);
  // The latest part goes last, so that the newest messages are at the end, where Join starts to
  // count. The messages are not copied here, which is why Join copies those that it returns.
  parts.push_back(RoomPart(room));
  for (const std::string& part : parts) {
    for (const Json& item : call.state[part]["items"].Items()) messages.push_back(item);
  }
  return messages;
}

void ChatRooms::Report(Call& call, std::int64_t aid, std::int64_t uid, std::string_view event, const Json& data) {
  Report(call, std::to_string(aid), uid, event, data);
}

void ChatRooms::Report(Call& call, std::string_view room, std::int64_t uid, std::string_view event, const Json& data) {
  // The text is empty, as the event is described by the attributes alone. Clients have to word it
  // themselves.
  PostMessage(call, 0, fmt::format("{}{}", room, kPostfix), "",
              Json::Table({{"type", "allianceEvent"},
                           {"eventType", event},
                           {"uid", uid},
                           {"senderName", NameOf(call, uid)},
                           {"data", data}}));
}

void ChatRooms::Clear(Call& call, const std::string& room) {
  for (const std::string& part : OlderPartsOf(call, room)) call.state[part] = Json::Table();
  call.state[RoomPart(room)] = Json::Table();
  // This has no id and is not stored. It tells clients that are in the room now to clear what they
  // show; others find the room empty when they join.
  NotifyRoom(call, room, Json::Table({{"attributes", Json::Table({{"clearRoom", true}})}}));
}

void ChatRooms::RemoveRooms(Call& call, std::string_view start) {
  // Matches the beginning of names, so one call removes a room, its older parts and related rooms:
  // "12" covers "12o" and "12announce". Choose a start that fits no room which must stay. Unlike
  // Clear, this does not tell the clients.
  for (const std::string& part : call.state.Names(RoomPart(start))) call.state[part] = {};
}

void ChatRooms::NotifyRoom(Call& call, const std::string& room, const Json& item) {
  constexpr int kNotification = 2;  // a message without a response
  const std::string message = Hux::JSON::Stringify(Json::List({kNotification, 0, room, Json::List({item})}));
  // The text is made once, within the transaction, and sent to the room's subscribers after the
  // commit. The sender gets it, too, if it has joined the room, in addition to the response to its
  // request.
  call.AfterCommit([this, room, message] {
    const std::lock_guard lock(mutex_);
    for (Client* client : clients_) {
      if (client->rooms.contains(room)) client->outbox.Post("", message);
    }
  });
}

}  // namespace standins
