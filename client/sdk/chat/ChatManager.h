#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Deferred.h"
#include "client/sdk/chat/ChatAPI.h"
#include "client/sdk/chat/ChatConfig.h"
#include "client/sdk/chat/ChatRoom.h"
#include "client/sdk/chat/ChatTranslations.h"
#include "client/sdk/hub/net/TalkWebSocket.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Talks to the chat server, and holds the rooms with their messages:
//
//   Hub::Find<ChatManager>()->Send(room, "Good morning", {}, {}, {this, &ChatInput::OnSent});
//
// The player's messages are displayed immediately. They are sent in order and only once, as soon as there is a
// connection and the room's history has arrived. Without a connection, requests about moderation and translations are
// ignored, and their callbacks never called. ChatConfig::Listener is notified of changes. Main thread only.
class ChatManager : public SubSystem, public Updatable {
 public:
  using Room = std::shared_ptr<ChatRoom>;
  using Callback = Action<const std::string&, const std::string&>;  // an error or "", and the result

  ChatManager();

  bool Enabled() const { return _enabled; }
  void Reconnect();  // fetches the list of rooms, which may have changed; until it arrives, there are no rooms

  // ---- Rooms
  std::vector<std::string> RoomNames() const;
  Room DefaultRoom() const { return _defaultRoom; }  // null if there is none
  std::string DefaultRoomName() const { return _defaultRoom ? _defaultRoom->name : ""; }
  Room GetRoom(std::string_view roomName) const;                 // null if the player is not in it
  const ChatList* GetChatList(std::string_view roomName) const;  // null if the player is not in the room
  std::vector<Room> GetRoomsByType(std::string_view typeName) const;
  bool AllRoomsReady() const;  // whether the history of each room has arrived
  void JoinRoom(std::string_view roomFriendlyName, std::string_view type);
  // A room's name is its friendly name, followed by a suffix for this game world.
  std::string GetRoomName(std::string_view friendlyRoomName) const;
  std::string GetRoomFriendlyName(std::string_view roomName) const;
  Room GetRoomByFriendlyName(std::string_view friendlyRoomName) const { return GetRoom(GetRoomName(friendlyRoomName)); }

  // ---- Messages
  bool GetMore(const std::string& roomName);  // requests older messages; false if no more can be kept
  // Returns false if the player is not in the room. If the server rejects the message, it is removed after the
  // callback.
  bool Send(const std::string& channel, const std::string& text, Json attributes = {}, const Json& opts = {},
            Callback cb = {});
  void AddMessagePreview(const std::string& channel, const std::string& text, const Json& attributes);
  // Removes the player's messages that have this client-side id.
  static void RemoveAllItemsWithIid(ChatList& list, std::string_view iid, Id uid);

  // ---- Bans
  bool IsBanned(std::string_view roomType) const { return BanOf(roomType).IsBanActive(); }
  bool IsBanPermanent(std::string_view roomType) const { return BanOf(roomType).IsBanPermanent(); }
  std::int32_t GetBanExpiryCountdown(std::string_view roomType) const { return BanOf(roomType).GetExpiryCountdown(); }

  // ---- Private rooms
  static std::vector<std::int64_t> GetAsArray(const std::vector<Id>& uids);
  std::string GetPrivateRoomName(std::vector<Id> participants) const;
  std::string GetPrivateRoomName(std::int64_t myUID, std::int64_t otherUID) const {
    return GetPrivateRoomName(std::vector<Id>{myUID, otherUID});
  }
  Room GetPrivateRoom(const std::vector<Id>& participants) const { return GetRoom(GetPrivateRoomName(participants)); }
  Room GetPrivateRoom(std::int64_t myUID, std::int64_t otherUID) const {
    return GetRoom(GetPrivateRoomName(myUID, otherUID));
  }
  static std::int32_t SortParticipantIds(Id x, Id y);                                      // uses the server's order
  void CreatePrivateChannel(std::vector<Id> uids, Action<const std::string&> onComplete);  // called with the room name
  void PingChannel(Id /*myUid*/, const std::vector<Id>& allUids) { _api->PingPrivate(allUids); }
  void BroadcastIsTyping(const std::vector<Id>& targetUids, const std::string& channelId);

  // ---- Friends
  const std::vector<Id>& Friends() const { return _friends; }
  std::int32_t FriendCount() const { return static_cast<std::int32_t>(_friends.size()); }
  std::int32_t MaxFriends() const { return _maxFriends; }
  bool IsFriend(Id uid) const;
  void InviteToFriends(Id uid, Action<const std::string&> cb);  // called with an error text for the player, or ""
  // Calls `cb` with the raw error and its text for the player, or with two empty strings.
  void InviteToFriends(Id uid, Action<const std::string&, const std::string&> cb);
  void RemoveFromFriends(Id uid, Action<const std::string&> cb);

  // ---- Moderation and translations
  void Report(const ChatItem& item);
  void ReportBadTranslation(const ChatItem& item, std::string_view badTransLangCode,
                            Action<const std::string&, bool> cb);
  template <class Record>
  using OnRecord = Action<const std::string&, const Record*>;  // an error, or the record
  void GetCorrectionWork(const std::vector<std::string>& languageCodes, std::int32_t count,
                         const TranslationCorrections* previous, OnRecord<TranslationCorrections> cb);
  void SubmitCorrection(const TranslationCorrectionItem& item, std::string_view correctedText, std::string_view rule,
                        OnRecord<TranslationCorrectionResult> cb);
  void GetTranslationToVoteOn(const std::vector<std::string>& languageCodes, std::int32_t count,
                              const TranslationCorrection* previous, OnRecord<TranslationCorrection> cb);
  void VoteForTranslation(const ReportedTranslation& translation, std::string_view correctedText,
                          OnRecord<TranslationVoteResult> cb);

  // ---- Events
  Action<Id, const std::string&> OnIsTyping;  // player, and name of the room
  Action<const ChatRoomBan&> OnBanned, OnUnbanned;
  Action<Id> OnFriendAdded, OnFriendRemoved;
  Action<> OnceEnabled;  // called once, as soon as there are rooms again; emptied when another player logs in

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override { _deffered.Dispatch(); }
  bool UpdateOffline() const override { return true; }
  void Dispose() override;

 private:
  using Rooms = std::vector<Room>;  // in the server's order
  // A message of the player that the server has not confirmed yet.
  struct UnconfirmedMessage {
    std::string channel;
    Json attributes, opts;
    std::shared_ptr<ChatItem> echo;  // displayed until the server confirms the message
    Callback cb;
    int connection = 0;  // the connection on which it was last sent
  };

  void ClearPlayerData();
  void ApplySettings(const Json& settings);
  void AddRoom(const Json& entry, const Rooms& roomsBefore);
  void SetEnabled(bool value);
  void RetryLater(const std::string& error);
  void OnOpen();
  void OnItemReceived(const std::string& roomName, const Json& data);

  void Join(const std::string& roomName);
  void OnJoin(const std::string& roomName, const std::string& error, const Json& result);
  void Add(const std::string& roomName, const std::vector<std::shared_ptr<ChatItem>>& items);
  static std::shared_ptr<ChatItem> MakePreview(const std::string& channel, const std::string& text,
                                               const Json& attributes, const std::string& iid);
  void Flush(const std::string& roomName);
  void Transmit(UnconfirmedMessage& message);
  void RemoveRejectedMessage(const UnconfirmedMessage& message, const std::string& error);
  void DropMessagesToLeftRooms();  // messages to rooms that the player is no longer in
  static void NotifySender(const UnconfirmedMessage& message, const std::string& error, const std::string& result);

  ChatRoomBan BanOf(std::string_view roomType) const;
  void OnToken(const Json& settings);
  void OnBanUpdate(const Json& payload);
  void OnAddFriend(const Json& payload);
  void OnRemoveFriend(const Json& payload);
  void OnPrivateChannelUpdate(const Json&);
  void OnOtherIsTyping(const Json& payload);

  void CallServer(const std::string& method, Json args, Action<const std::string&, const Json&> cb);
  template <class Record>
  void CallServerForRecord(const std::string& method, Json args, OnRecord<Record> cb);

  Deferred _deffered{4};  // calls from the socket's threads to the main thread
  Net::TalkWebSocket _socket;
  int _connection = 0;  // number of the current connection
  int _retry = 0;       // failed attempts since the last successful one
  Coroutines::Handle _timer;
  int _tokenRequest = 0;  // number of the latest request
  std::optional<ChatAPI> _api;
  ChatConfig _config;
  bool _enabled = false;

  Rooms _rooms, _localrooms;  // `_localrooms`: joined with JoinRoom
  Room _defaultRoom;
  std::map<std::string, bool, std::less<>> _roomConnectionState;  // whether the room's history has arrived
  std::vector<UnconfirmedMessage> _outbox;  // kept after a logout, because each restart of the game logs out first
  std::int32_t _lastIid = 0;                // time in the id of the latest message
  Id _owner;                                // player to whom the messages, bans and friends belong
  std::map<std::string, ChatRoomBan, std::less<>> _bans;
  std::vector<Id> _friends;
  std::int32_t _maxFriends = 0;
  std::string _splitToken = "--", _roomPostFix;
  Json _defaultClientChatroomAttributes;
};

}  // namespace Hux::Zentro
