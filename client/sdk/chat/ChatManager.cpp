/*
 * Keeps the chat's connection, its rooms and the messages that the server has not confirmed yet.
 * ApplySettings takes the address and the rooms from the login data or a token and opens the
 * socket; OnOpen then joins the rooms, and each reply brings the history before Flush sends what
 * is waiting. `_connection` and `_tokenRequest` are counters by which late replies are recognized.
 * Initialize must run before Connect, because it creates the API object and sets the socket's
 * handlers.
 */
#include "client/sdk/chat/ChatManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/chat/ChatListener.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/social/AlliancesManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"

namespace Hux::Zentro {
namespace {

using Net::WebSocketState;

constexpr std::string_view kProtocol = "io.zentro.chat";

// While nobody is logged in, callers get a user with a null id, so they need no check for a null
// pointer.
const User& LocalUser() {
  static const User kNobody(Id::Null);
  const LoginManager* logins = Hub::Instance()->LoginManager;
  return logins && logins->LocalUser() ? *logins->LocalUser() : kNobody;
}

auto FindRoom(const auto& rooms, std::string_view name) {
  return std::ranges::find(rooms, name, [](const auto& room) { return std::string_view(room->name); });
}

}  // namespace

ChatManager::ChatManager() {
  On<Json>("token", &ChatManager::OnToken);
  On<Json>("ban-update", &ChatManager::OnBanUpdate);
  On<Json>("add-friend", &ChatManager::OnAddFriend);
  On<Json>("remove-friend", &ChatManager::OnRemoveFriend);
  On<Json>("private-channel-update", &ChatManager::OnPrivateChannelUpdate);
  On<Json>("private-channel-istyping", &ChatManager::OnOtherIsTyping);
}

void ChatManager::Initialize(const Config& config) {
  _config = config.ChatConfig;
  _api.emplace(*Hub().ApiEndPoint());
  _socket.OnError = [](const std::string& error) { Debug::Log("The chat's connection has failed: {0}", error); };
  // Reconnects after a connection has ended, unless a new one has begun or there are no rooms.
  _socket.OnClose = [this] {
    // The state is read when the deferred call runs, as ApplySettings may have opened a new
    // connection by then. Disconnect empties the rooms, so ending the chat on purpose causes no
    // retry.
    _deffered.Defer([this] {
      if (_socket.State() == WebSocketState::None && !_rooms.empty()) RetryLater("Lost connection");
    });
  };
  _socket.OnConnect = [this] { _deffered.Defer([this] { OnOpen(); }); };
  _socket.OnRPC = [this](const std::string& name, const Json& args, const Net::TalkWebSocket::Respond& respond) {
    // Copies the name and the first argument, because the references need not be valid when the
    // deferred call runs. A call without arguments is answered but has no other effect.
    if (args.Size() > 0) _deffered.Defer([this, name, item = args.Items()[0]] { OnItemReceived(name, item); });
    respond("", {});
  };
}

void ChatManager::Connect() {
  // Must come before _owner is overwritten. If the same player logs in again, the messages in the
  // outbox are kept and can be sent on the new connection.
  if (_owner != LocalUser().Id) ClearPlayerData();  // a different player has logged in
  _owner = LocalUser().Id;
  const Json login = Hub().LoginManager->LoginData();
  ApplySettings(Dot::Object("chat", login));
  _friends.clear();
  for (const Json& uid : Dot::Array("friends", login).Items()) _friends.emplace_back(uid);
  for (const auto& [type, expiry] : Dot::Object("chat_ban", login).Members()) {
    _bans[std::string(type)] = {std::string(type), static_cast<std::int32_t>(expiry.Integer())};
  }
  _maxFriends = Dot::Integer("max_friends", login);
  SetState(SubSystemState::Connected);
}

// Leaves the outbox alone, so that unconfirmed messages survive until the next Connect, where
// ApplySettings keeps those whose rooms still exist.
void ChatManager::Disconnect(bool) {
  _socket.Reset();
  _deffered.Dispose();
  Coroutines::ClearTimeout(_timer);
  _localrooms.clear();
  _rooms.clear();
}

void ChatManager::Dispose() {
  Coroutines::ClearTimeout(_timer);
  _socket.Dispose();
}

// The callbacks of the discarded messages are not called, unlike in DropMessagesToLeftRooms: they
// belong to the previous player.
void ChatManager::ClearPlayerData() {
  _outbox.clear();
  _bans.clear();
  _friends.clear();
  OnceEnabled = {};
}

// ---- Connection

void ChatManager::Reconnect() {
  SetEnabled(false);
  // Without rooms, the handler for a closed socket does not start a retry of its own while this
  // request is running.
  _rooms.clear();
  _roomConnectionState.clear();
  Coroutines::ClearTimeout(_timer);
  // Only the reply to the latest request counts. ApplySettings increases the number too, so
  // settings that arrive in another way, as through OnToken, make a pending reply obsolete.
  const int request = ++_tokenRequest;
  _api->RequestToken(InSession([this, request](const std::string& error, const Json& settings) {
    if (request != _tokenRequest) return;
    if (error.empty()) {
      ApplySettings(settings);
    } else {
      RetryLater(error);
    }
  }));
}

// Waits longer after each failure in a row. Once OnOpen has set _retry to 0, the delays are 2, 4,
// 8, 16 and 32 seconds, and then 60, because 1 << 6 = 64 is cut to the maximum.
void ChatManager::RetryLater(const std::string& error) {
  constexpr int kMaxSeconds = 60;
  constexpr int kMaxDoublings = 6;  // how often the delay may double
  // The limit also keeps the shift below small; an ever growing _retry would overflow the int.
  _retry = std::min(_retry + 1, kMaxDoublings);
  // At most one retry is pending: a new failure replaces the timer of the last one.
  Coroutines::ClearTimeout(_timer);
  const Action<> retry = [this, error] {
    Debug::Log("Reconnecting to chat server: {0}", error);
    Reconnect();
  };
  _timer = Coroutines::SetTimeout(retry, std::min(1 << _retry, kMaxSeconds) * 1000);
}

// Replaces the connection and the list of rooms. A room that was in the list before keeps its
// object and thus its messages, and rooms from JoinRoom are put back. Without an address or any
// room the list stays empty, which disables the chat.
void ChatManager::ApplySettings(const Json& settings) {
  const std::string url = Dot::String("url", settings);
  _defaultClientChatroomAttributes = Dot::Object("client_ctr_attr", settings);
  _socket.Reset();
  // From here on, replies to joins on the previous connection are ignored, and messages
  // transmitted on it count as unsent for Flush.
  ++_connection;
  ++_tokenRequest;
  Coroutines::ClearTimeout(_timer);
  const Rooms roomsBefore = std::exchange(_rooms, {});
  _defaultRoom = nullptr;
  _roomConnectionState.clear();
  const Json rooms = Dot::Array("rooms", settings);
  if (url.empty()) {
    engine::log::Warning("Chat url not defined, chat service disabled");
  } else if (rooms.Size() == 0 && _localrooms.empty()) {
    engine::log::Error("No room list, chat disabled");
  } else {
    for (const Json& entry : rooms.Items()) AddRoom(entry, roomsBefore);
    for (const Room& room : _localrooms) {
      const auto sameRoom = FindRoom(_rooms, room->name);
      if (sameRoom == _rooms.end()) {
        _rooms.push_back(room);
      } else {
        // The room made by JoinRoom replaces the server's room of the same name but takes its
        // place in the order.
        _rooms[sameRoom - _rooms.begin()] = room;
      }
    }
    // The current values serve as defaults, so settings without these keys leave them as they are.
    _splitToken = Dot::String("splitToken", settings, _splitToken);
    _roomPostFix = Dot::String("roomPostfix", settings, _roomPostFix);
    _socket.ConnectAsync(Uri(url), std::string(kProtocol));
  }
  // Needs the finished list, since every message whose room is missing from _rooms is given up
  // here.
  DropMessagesToLeftRooms();
  SetEnabled(!_rooms.empty());
  // Empties the list before the calls, so that each callback runs once and may add another one for
  // the next time.
  if (_enabled) engine::NotifyAll("ChatManager.OnceEnabled", std::exchange(OnceEnabled, {}));
}

// Skips entries without a name and names that are already in the list, so the first of several
// equal entries wins. The first room added becomes the default room.
void ChatManager::AddRoom(const Json& entry, const Rooms& roomsBefore) {
  const std::string name = Dot::String("name", entry);
  if (name.empty() || GetRoom(name)) return;
  const auto existingRoom = FindRoom(roomsBefore, name);
  const Room room = existingRoom != roomsBefore.end()
                        ? *existingRoom
                        : std::make_shared<ChatRoom>(name, Dot::String("type", entry), _config.ChatListPrune,
                                                     Dot::Object("attr", entry, _defaultClientChatroomAttributes));
  // Also runs for a room that is reused, so that it takes over what has changed in its entry.
  room->Update(entry);
  if (!_defaultRoom) _defaultRoom = room;
  _rooms.push_back(room);
}

// The listener hears of changes only, so repeated calls of Reconnect do not report again that the
// chat is off.
void ChatManager::SetEnabled(bool value) {
  if (engine::SetIfChanged(_enabled, value)) _config.Listener->OnChatEnabled(value);
}

// Without an address, the message only gives the occasion to request new settings; otherwise it
// contains them.
void ChatManager::OnToken(const Json& settings) {
  if (Dot::String("url", settings).empty()) {
    Reconnect();
  } else {
    ApplySettings(settings);
  }
}

void ChatManager::OnOpen() {
  // This call was deferred, so the connection may have ended again in the meantime.
  if (_socket.State() != WebSocketState::Open) return;
  Debug::Log("Connected to chat service");
  _retry = 0;
  Coroutines::ClearTimeout(_timer);
  for (const Room& room : _rooms) Join(room->name);
}

void ChatManager::OnItemReceived(const std::string& roomName, const Json& data) {
  if (!data.IsTable()) return engine::log::Error("Failed to add chat item: it is not a table");
  const auto item = std::make_shared<ChatItem>(data);
  const Room room = GetRoom(roomName);
  // A normal message goes through Add, which notifies the listener itself. A request to clear the
  // room is carried out below and never appears in the list.
  if (!item->clearRoom) return Add(roomName, {item});
  if (!room) return;
  room->ClearRoom();
  _config.Listener->OnUpdated(roomName);
}

// ---- Rooms

std::vector<std::string> ChatManager::RoomNames() const {
  std::vector<std::string> names;
  for (const Room& room : _rooms) names.push_back(room->name);
  return names;
}

ChatManager::Room ChatManager::GetRoom(std::string_view roomName) const {
  const auto found = FindRoom(_rooms, roomName);
  return found == _rooms.end() ? nullptr : *found;
}

// The pointer leads into the room and is valid only as long as the room exists. It is null for an
// unknown room.
const ChatList* ChatManager::GetChatList(std::string_view roomName) const {
  const Room room = GetRoom(roomName);
  return room ? &room->list : nullptr;
}

std::vector<ChatManager::Room> ChatManager::GetRoomsByType(std::string_view typeName) const {
  std::vector<Room> rooms;
  std::ranges::copy_if(_rooms, std::back_inserter(rooms), [&](const Room& room) { return room->type == typeName; });
  return rooms;
}

bool ChatManager::AllRoomsReady() const {
  // Before the first join there are no entries. That must not count as ready, but all_of returns
  // true for an empty range.
  return !_roomConnectionState.empty() &&
         std::ranges::all_of(_roomConnectionState, [](const auto& room) { return room.second; });
}

std::string ChatManager::GetRoomName(std::string_view friendlyRoomName) const {
  return std::string(friendlyRoomName) + _roomPostFix;
}

// Removes leading split tokens and then cuts at the next one: with the token "_", "__guild_7"
// becomes "guild". An empty token must be excluded, as every name starts with it and the loop
// would not end.
std::string ChatManager::GetRoomFriendlyName(std::string_view roomName) const {
  while (!_splitToken.empty() && roomName.starts_with(_splitToken)) roomName.remove_prefix(_splitToken.size());
  return std::string(_splitToken.empty() ? roomName : roomName.substr(0, roomName.find(_splitToken)));
}

void ChatManager::JoinRoom(std::string_view roomFriendlyName, std::string_view type) {
  const std::string name = GetRoomName(roomFriendlyName);
  if (GetRoom(name)) return;
  // _localrooms remembers the room beyond this connection, so that ApplySettings can restore it.
  // If it is already there but missing from _rooms, the same object is used again, with its
  // messages.
  if (FindRoom(_localrooms, name) == _localrooms.end()) {
    _localrooms.push_back(
        std::make_shared<ChatRoom>(name, std::string(type), _config.ChatListPrune, _defaultClientChatroomAttributes));
  }
  _rooms.push_back(*FindRoom(_localrooms, name));
  Join(name);
}

// Marks the room as not ready until the reply arrives. Until then, Send only puts messages for it
// into the outbox.
void ChatManager::Join(const std::string& roomName) {
  _roomConnectionState[roomName] = false;
  const Json options = Json::Table({{"history", true}, {"limit", _config.ChatListRecent}});
  const auto onReply = [this, roomName, connection = _connection](const std::string& error, const Json& result) {
    if (connection != _connection) return;
    _roomConnectionState[roomName] = true;
    // The history must be in the list before Flush runs. Flush searches it for messages that
    // arrived although their reply was lost, and would otherwise send them a second time.
    OnJoin(roomName, error, result);
    Flush(roomName);
  };
  _socket.RPC("join", Json::List({roomName, options}), onReply, _deffered);
}

// Handles the replies to both "join" and "history". If the result is not a list, the listener is
// not notified.
void ChatManager::OnJoin(const std::string& roomName, const std::string& error, const Json& result) {
  Debug::Log("_OnJoin {0}, {1}, {2}", roomName, error, result.Size());
  if (!result.IsList()) return;
  std::vector<std::shared_ptr<ChatItem>> items;
  for (const Json& data : result.Items()) {
    auto item = std::make_shared<ChatItem>(data);
    // Old requests to clear the room are left out and not carried out again, as they would remove
    // the history just received.
    if (data.IsTable() && !item->clearRoom) items.push_back(std::move(item));
  }
  _config.Listener->OnJoin(roomName);
  Add(roomName, items);
}

// ---- Messages

bool ChatManager::GetMore(const std::string& roomName) {
  const ChatList* list = GetChatList(roomName);
  // A full list has no space for older messages, because Add removes the oldest ones first.
  if (!list || static_cast<int>(list->size()) >= _config.ChatListPrune) return false;
  Json options = Json::Table({{"limit", _config.ChatListRecent}});
  // The list is sorted by time, so its front is the oldest message known here.
  if (!list->empty()) options.Set("last", list->front()->id);
  CallServer("history", Json::List({roomName, options}),
             [this, roomName](const std::string& error, const Json& result) { OnJoin(roomName, error, result); });
  return true;
}

// Merges messages into the room. One with an unknown id is appended, one with a known id and the
// same iid replaces the old object, and any other with a known id is ignored as a duplicate.
void ChatManager::Add(const std::string& roomName, const std::vector<std::shared_ptr<ChatItem>>& items) {
  const Room room = GetRoom(roomName);
  if (!room) return;
  ChatList& list = room->list;
  for (const auto& item : items) {
    const auto oldItem = list.Find(item->id);
    if (!oldItem) {
      // A preview has its iid as its id, so the server's copy, with another id, is not found by
      // id. Removing the preview here keeps the message from showing twice.
      RemoveAllItemsWithIid(list, item->iid, item->uid());
      list.push_back(item);
    } else if (!item->iid.empty() && item->iid == oldItem->iid) {
      std::ranges::replace(list, oldItem, item);  // keeps its position among messages of the same second
    }
  }
  // Sorting must come before the cut, which takes from the front: with a maximum of 100, the
  // oldest 3 of 103 messages go.
  list.Sort();
  if (const auto maxCount = static_cast<std::size_t>(_config.ChatListPrune); list.size() > maxCount) {
    list.erase(list.begin(), list.end() - static_cast<std::ptrdiff_t>(maxCount));
  }
  _config.Listener->OnUpdated(roomName);
}

void ChatManager::RemoveAllItemsWithIid(ChatList& list, std::string_view iid, Id uid) {
  // Many messages may have no iid. Comparing empty ones would remove all such messages of the same
  // sender.
  if (iid.empty()) return;
  std::erase_if(list, [&](const auto& item) { return item->iid == iid && item->uid() == uid; });
}

// Shows the message at once as a preview and keeps it in the outbox until the server has answered.
// True means accepted here, not delivered; the outcome goes to `cb`.
bool ChatManager::Send(const std::string& channel, const std::string& text, Json attributes, const Json& opts,
                       Callback cb) {
  const Room room = GetRoom(channel);
  if (!room || text.empty()) {
    Debug::LogError("Failed to send channel (" + channel + "): room is not joined, rooms:{0}", Json(RoomNames()));
    return false;
  }
  // Ensures unique ids for messages within the same second.
  _lastIid = std::max(Time::Now(), _lastIid + 1);
  const std::string iid = LocalUser().Id.ToString() + std::to_string(_lastIid);
  if (!attributes.IsTable()) attributes = Json::Table();
  // ChatItem::uid() reads the sender from this attribute, and both Add and Flush need it to match
  // the preview with the server's copy.
  attributes.Set("uid", LocalUser().Id);
  attributes.Set("name", LocalUser().Name);
  attributes.Set("puid", LocalUser().Puid);
  attributes.Set("iid", iid);
  if (!room->type.empty()) attributes.Set("ctrt", room->type);
  // Comes last, so the room's attributes override those of the same name set by the caller or
  // above.
  for (const auto& [name, value] : room->attributes.Members()) attributes.Set(name, value);

  // An earlier message to this room that was not sent on this connection must go first, or the
  // order would change. This is checked before the new message is added, which would otherwise
  // count itself.
  const bool isNext = std::ranges::none_of(_outbox, [&](const UnconfirmedMessage& each) {
    return each.channel == channel && each.connection != _connection;
  });
  _outbox.push_back({channel, attributes, opts, MakePreview(channel, text, attributes, iid), std::move(cb)});
  Add(channel, {_outbox.back().echo});
  // Flush sends messages that must wait for the room's history or for earlier messages.
  if (isNext && _roomConnectionState[channel]) Transmit(_outbox.back());
  return true;
}

// Only shows the message. It is not in the outbox, so it is never sent from here, and it stays
// until a message with the same iid and sender replaces it.
void ChatManager::AddMessagePreview(const std::string& channel, const std::string& text, const Json& attributes) {
  Add(channel, {MakePreview(channel, text, attributes, Dot::String("iid", attributes))});
}

std::shared_ptr<ChatItem> ChatManager::MakePreview(const std::string& channel, const std::string& text,
                                                   const Json& attributes, const std::string& iid) {
  const AlliancesManager* alliances = Hub().AlliancesManager;
  const auto alliance = alliances ? alliances->DB.currentAlliance : nullptr;
  auto item = std::make_shared<ChatItem>();
  item->naid = LocalUser().Id;
  // Equal ids are the mark of a preview, by which Flush tells it from the server's copy.
  item->id = item->iid = iid;
  item->text = item->filtered = text;
  item->attributes = attributes;
  item->channel = channel;
  item->name = alliance ? "[" + alliance->tag + "] " + LocalUser().Name : LocalUser().Name;
  item->ts = Time::Now();
  return item;
}

// Sends messages that were written offline or lost with a connection. Reports success for messages that the server has
// received after all. The server rejects too many messages at once, so the rest is sent after a pause.
void ChatManager::Flush(const std::string& roomName) {
  constexpr int kMaxAtOnce = 10;
  const Room room = GetRoom(roomName);
  // If the socket is closed, the messages stay in the outbox until the room is joined again.
  if (!room || _socket.State() != WebSocketState::Open) return;
  std::vector<UnconfirmedMessage> deliveredMessages;
  std::vector<std::shared_ptr<ChatItem>> waitingItems;
  int sentCount = 0;
  std::erase_if(_outbox, [&](UnconfirmedMessage& message) {
    if (message.channel != roomName) return false;
    const std::shared_ptr<ChatItem> receivedItem = engine::FindIf(room->list, [&](const auto& item) {
      // The last condition rules out the preview itself, which has the same iid and sender.
      return item->iid == message.echo->iid && item->uid() == message.echo->uid() && item->id != item->iid;
    });
    if (receivedItem) {
      message.echo = receivedItem;
      deliveredMessages.push_back(std::move(message));
      return true;
    }
    waitingItems.push_back(message.echo);
    // Keeps counting beyond the limit, to show that something is left. Of 25 messages, 10 are sent
    // now, 10 after the first pause and 5 after the second.
    if (message.connection != _connection && ++sentCount <= kMaxAtOnce) Transmit(message);
    return false;
  });
  if (sentCount > kMaxAtOnce) {
    // The lambda has parameters instead of captures. The coroutine keeps copies of its parameters,
    // but captures would be lost with the lambda object when Flush returns. Only the manager
    // itself is passed by reference.
    const auto flushLater = [](ChatManager& chat, std::string name, int connection) -> Coroutines::Routine {
      constexpr float kPauseSeconds = 5;
      co_await engine::RealSeconds(kPauseSeconds);
      // On a new connection, the reply to the join calls Flush anyway.
      if (connection == chat._connection) chat.Flush(name);
    };
    StartRoutine(flushLater(*this, roomName, _connection));
  }
  // The room may be a new object without the previews, as after Reconnect, so they are added
  // again. Those still in the list stay where they are.
  if (!waitingItems.empty()) Add(roomName, waitingItems);
  // Callbacks run after the loop, because they may call Send, which changes the outbox.
  for (const UnconfirmedMessage& message : deliveredMessages) NotifySender(message, "", message.echo->id);
}

void ChatManager::Transmit(UnconfirmedMessage& message) {
  if (_socket.State() != WebSocketState::Open) return;
  // Marks the message as sent on this connection, so that another Flush does not repeat it. If the
  // socket is closed, the old number stays and the message remains due.
  message.connection = _connection;
  const auto onReply = [this, connection = _connection, iid = message.echo->iid](const std::string& error,
                                                                                 const Json& result) {
    // Searches by number and iid instead of keeping a reference, since the outbox may change
    // before the reply. There is no match if Flush has confirmed the message already or sent it
    // again on a newer connection.
    const auto found = std::ranges::find_if(_outbox, [&](const UnconfirmedMessage& each) {
      return each.connection == connection && each.echo->iid == iid;
    });
    if (found == _outbox.end()) return;
    // Only errors are subject to this check: a success is accepted even if the connection has
    // ended since.
    const bool isLost = connection != _connection || _socket.State() != WebSocketState::Open;
    if (!error.empty() && isLost) return;  // will be sent again on the next connection
    // Taken out of the outbox before the callback runs, as that may add messages and invalidate
    // `found`.
    const UnconfirmedMessage answeredMessage = std::move(*found);
    _outbox.erase(found);
    // The callback comes first, so that the room's listeners see its effects when the message is removed.
    NotifySender(answeredMessage, error, std::string(result.Text()));
    if (!error.empty()) RemoveRejectedMessage(answeredMessage, error);
  };
  _socket.RPC("send", Json::List({message.channel, message.echo->text, message.attributes, message.opts}), onReply,
              _deffered);
}

void ChatManager::RemoveRejectedMessage(const UnconfirmedMessage& message, const std::string& error) {
  engine::log::Error("****rpc send error {}", Response::WithoutData(error));
  const Room room = GetRoom(message.channel);
  if (!room) return;
  // Compares pointers, so only the preview made by Send is removed, not a copy from the server
  // that has replaced it.
  std::erase(room->list, message.echo);
  _config.Listener->OnUpdated(message.channel);
}

// Gives up messages whose room is no longer in the list, and reports an error for each. The
// callbacks run after the removal, since they may send again.
void ChatManager::DropMessagesToLeftRooms() {
  std::vector<UnconfirmedMessage> lostMessages;
  std::erase_if(_outbox, [&](UnconfirmedMessage& message) {
    if (GetRoom(message.channel)) return false;
    lostMessages.push_back(std::move(message));
    return true;
  });
  for (const UnconfirmedMessage& message : lostMessages) NotifySender(message, "Lost connection", "");
}

void ChatManager::NotifySender(const UnconfirmedMessage& message, const std::string& error, const std::string& result) {
  if (message.cb) engine::Guarded("the callback of a chat message", [&] { message.cb(error, result); });
}

// ---- Private rooms

std::vector<std::int64_t> ChatManager::GetAsArray(const std::vector<Id>& uids) {
  std::vector<std::int64_t> values;
  for (const Id uid : uids) values.push_back(uid.Value());
  return values;
}

// Sorts the ids so that the name does not depend on the order of the participants: 12 and 7 give
// "7,12", followed by the postfix, just like 7 and 12.
std::string ChatManager::GetPrivateRoomName(std::vector<Id> participants) const {
  // A room with only the local player contains the id twice, such as "7,7".
  if (participants.size() == 1 && participants[0] == LocalUser().Id) participants.push_back(LocalUser().Id);
  // Ids are compared as on the server, by the lower 32 bits of their difference. For more than two players, this order
  // may be inconsistent, which std::sort does not allow, so this is an insertion sort.
  for (auto next = participants.begin(); next != participants.end(); ++next) {
    for (auto at = next; at != participants.begin() && SortParticipantIds(*(at - 1), *at) > 0; --at) {
      std::swap(*(at - 1), *at);
    }
  }
  std::string name;
  for (const Id uid : participants) name += (name.empty() ? "" : ",") + uid.ToString();
  return name + _roomPostFix;
}

// A positive result puts y first. Large differences wrap around: for x = 4294967296 and y = 1 the
// lower 32 bits give -1, so the larger id comes first.
std::int32_t ChatManager::SortParticipantIds(Id x, Id y) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(x.Value() - y.Value()));
}

void ChatManager::CreatePrivateChannel(std::vector<Id> uids, Action<const std::string&> onComplete) {
  // A list that contains the local player twice is refused, and onComplete is not called.
  if (std::ranges::count(uids, LocalUser().Id) >= 2) {
    Debug::LogError("Attempting to open a private chat with themselves. uid= {0}", uids.front());
    return;
  }
  const std::string name = GetPrivateRoomName(uids);
  // For an existing room, onComplete runs before this method returns; otherwise it runs with the
  // reply.
  if (GetRoom(name)) return onComplete(name);
  _api->CreatePrivate(uids, InSession([name, onComplete = std::move(onComplete)](const std::string&, const Json&) {
                        if (onComplete) onComplete(name);
                      }));
}

void ChatManager::BroadcastIsTyping(const std::vector<Id>& targetUids, const std::string& channelId) {
  _api->BroadcastIsTyping(targetUids, channelId,
                          [](const std::string&, const Json&) { Debug::Log("broadcast_is_typing done"); });
}

// The payload is not needed, as Reconnect requests the settings with all rooms anew.
void ChatManager::OnPrivateChannelUpdate(const Json&) { Reconnect(); }

void ChatManager::OnOtherIsTyping(const Json& payload) {
  engine::NotifyAll("ChatManager.OnIsTyping", OnIsTyping, Id(payload["uid"]), Dot::String("channelId", payload));
}

// ---- Bans and friends

ChatRoomBan ChatManager::BanOf(std::string_view roomType) const {
  const ChatRoomBan* ban = engine::FindByKey(_bans, roomType);
  return ban ? *ban : ChatRoomBan();
}

void ChatManager::OnBanUpdate(const Json& payload) {
  const ChatRoomBan ban{Dot::String("type", payload), Dot::Integer("expiry", payload)};
  // Must be read before the entry is replaced. Listeners hear only of a change between banned and
  // not banned, so a new expiry for an active ban is stored without notifying them.
  const bool wasBanned = IsBanned(ban.type);
  _bans[ban.type] = ban;
  engine::log::Error("ban-update {} expiry={}", ban.type, ban.expiry);
  if (wasBanned != ban.IsBanActive())
    engine::NotifyAll("ChatManager.OnBanned or OnUnbanned", wasBanned ? OnUnbanned : OnBanned, ban);
}

bool ChatManager::IsFriend(Id uid) const { return engine::Contains(_friends, uid); }

void ChatManager::OnAddFriend(const Json& payload) {
  const Id uid(payload["uid"]);
  if (!uid.Valid()) return;
  Hub().UserProfileManager->GetProfile(uid, /*forceRefresh=*/false, [this, uid](const std::string&, const auto&) {
    // Checked when the profile arrives rather than before the request, because two notifications
    // about the same player may be waiting at once.
    if (!IsFriend(uid)) _friends.push_back(uid);
    Reconnect();
    engine::NotifyAll("ChatManager.OnFriendAdded", OnFriendAdded, uid);
  });
}

void ChatManager::OnRemoveFriend(const Json& payload) {
  const Id uid(payload["uid"]);
  if (!uid.Valid()) return;
  std::erase(_friends, uid);
  Reconnect();
  engine::NotifyAll("ChatManager.OnFriendRemoved", OnFriendRemoved, uid);
}

void ChatManager::InviteToFriends(Id uid, Action<const std::string&> cb) { _api->InviteFriend(uid, std::move(cb)); }

void ChatManager::InviteToFriends(Id uid, Action<const std::string&, const std::string&> cb) {
  // Passes two texts on, the error and its localized form; both are empty after a success.
  _api->InviteFriend(uid, [cb = std::move(cb)](Response& response) {
    if (response.sucessful) {
      cb("", "");
    } else {
      cb(response.errorStr(), response.localizedError());
    }
  });
}

void ChatManager::RemoveFromFriends(Id uid, Action<const std::string&> cb) { _api->RemoveFriend(uid, std::move(cb)); }

}  // namespace Hux::Zentro
