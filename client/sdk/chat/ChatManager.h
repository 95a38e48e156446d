#pragma once

#include <cstdint>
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

// Talks with the chat server, and holds the rooms and what was said in them:
//
//   Hub::Find<ChatManager>()->Send(room, "Good morning", {}, {}, {this, &ChatInput::OnSent});
//
// What the player writes shows at once, and goes out as soon as there is a connection: once, in its order, and behind
// what was said meanwhile. His listener, in the settings, hears what changes. Main thread.
class ChatManager : public SubSystem, public Updatable {
 public:
  using Room = std::shared_ptr<ChatRoom>;
  using Callback = Action<const std::string&, const std::string&>;  // an error, or nothing, and what came of it

  ChatManager();

  bool Enabled() const { return _enabled; }
  void Reconnect();  // others may be the player's rooms now

  // ---- Rooms
  std::vector<std::string> RoomNames() const;
  Room DefaultRoom() const { return _defaultRoom; }  // null without one
  std::string DefaultRoomName() const { return _defaultRoom ? _defaultRoom->name : ""; }
  Room GetRoom(std::string_view roomName) const;                 // null when the player is not in it
  const ChatList* GetChatList(std::string_view roomName) const;  // the same
  std::vector<Room> GetRoomsByType(std::string_view typeName) const;
  bool AllRoomsReady() const;  // each has told what was said there
  void JoinRoom(std::string_view roomFriendlyName, std::string_view type);
  // A room's name is one that people read, and behind it what makes it this world's.
  std::string GetRoomName(std::string_view friendlyRoomName) const;
  std::string GetRoomFriendlyName(std::string_view roomName) const;
  Room GetRoomByFriendlyName(std::string_view friendlyRoomName) const { return GetRoom(GetRoomName(friendlyRoomName)); }

  // ---- Messages
  bool GetMore(const std::string& roomName);  // older ones; false when no more are kept
  // False when the player is not in that room. After a refusal, of which the callback hears, the message is gone.
  bool Send(const std::string& channel, const std::string& text, Json attributes = {}, const Json& opts = {},
            Callback cb = {});
  void AddMessagePreview(const std::string& channel, const std::string& text, const Json& attributes);
  // Those of one player that have this number of his.
  static void RemoveAllItemsWithIid(ChatList& list, std::string_view iid, Id uid);

  // ---- Bans, by the type of rooms
  bool IsBanned(std::string_view roomType) const { return BanOf(roomType).IsBanActive(); }
  bool IsBanPermanent(std::string_view roomType) const { return BanOf(roomType).IsBanPermanent(); }
  std::int32_t GetBanExpiryCountdown(std::string_view roomType) const { return BanOf(roomType).GetExpiryCountdown(); }

  // ---- Rooms of a few players
  std::string GetPrivateRoomName(std::vector<Id> participants) const;
  std::string GetPrivateRoomName(std::int64_t myUID, std::int64_t otherUID) const {
    return GetPrivateRoomName(std::vector<Id>{myUID, otherUID});
  }
  Room GetPrivateRoom(const std::vector<Id>& participants) const { return GetRoom(GetPrivateRoomName(participants)); }
  Room GetPrivateRoom(std::int64_t myUID, std::int64_t otherUID) const {
    return GetRoom(GetPrivateRoomName(myUID, otherUID));
  }
  static std::int32_t SortParticipantIds(Id x, Id y);                                      // as the server does
  void CreatePrivateChannel(std::vector<Id> uids, Action<const std::string&> onComplete);  // with its name
  void PingChannel(Id /*myUid*/, const std::vector<Id>& allUids) { _api->PingPrivate(allUids); }
  void BroadcastIsTyping(const std::vector<Id>& targetUids, const std::string& channelId);

  // ---- Friends
  const std::vector<Id>& Friends() const { return _friends; }
  std::int32_t FriendCount() const { return static_cast<std::int32_t>(_friends.size()); }
  std::int32_t MaxFriends() const { return _maxFriends; }
  bool IsFriend(Id uid) const;
  void InviteToFriends(Id uid, Action<const std::string&> cb);                      // with a text for the player
  void InviteToFriends(Id uid, Action<const std::string&, const std::string&> cb);  // and before it the error itself
  void RemoveFromFriends(Id uid, Action<const std::string&> cb);

  // ---- Order, and better translations. Without a connection nothing happens, and nobody is called.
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

  // ---- What happens
  Action<Id, const std::string&> OnIsTyping;  // who, and in which room
  Action<const ChatRoomBan&> OnBanned, OnUnbanned;
  Action<Id> OnFriendAdded, OnFriendRemoved;

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override { _deffered.Dispatch(); }
  bool UpdateOffline() const override { return true; }
  void Dispose() override;

 private:
  using Rooms = std::vector<Room>;  // in the server's order
  // What the player has written, until the server has it.
  struct Unsent {
    std::string channel;
    Json attributes, opts;
    std::shared_ptr<ChatItem> echo;  // as he sees it
    Callback cb;
    int connection = 0;  // on which it went out last
  };

  void Forget();
  void ApplySettings(const Json& settings);
  void AddRoom(const Json& entry, const Rooms& before);
  void SetEnabled(bool value);
  void RetryLater(const std::string& error);
  void OnOpen();
  void OnServerCall(const std::string& roomName, const Json& data);

  void Join(const std::string& roomName);
  void DropGone(const std::string& roomName, const Json& result);
  void OnJoin(const std::string& roomName, const std::string& error, const Json& result);
  void Add(const std::string& roomName, const std::vector<std::shared_ptr<ChatItem>>& items);
  static std::shared_ptr<ChatItem> Preview(const std::string& channel, const std::string& text, const Json& attributes,
                                           const std::string& iid);
  void Flush(const std::string& roomName);
  void Transmit(Unsent& message);
  void Withdraw(const Unsent& message, const std::string& error);
  void DropHomeless();  // of rooms that the player is no longer in
  static void Tell(const Unsent& message, const std::string& error, const std::string& result);

  ChatRoomBan BanOf(std::string_view roomType) const;
  void OnToken(const Json& settings);
  void OnBanUpdate(const Json& payload);
  void OnAddFriend(const Json& payload);
  void OnRemoveFriend(const Json& payload);
  void OnPrivateChannelUpdate(const Json&);
  void OnOtherIsTyping(const Json& payload);

  void Ask(const std::string& method, Json args, Action<const std::string&, const Json&> cb);
  template <class Record>
  void AskForRecord(const std::string& method, Json args, OnRecord<Record> cb);

  Deferred _deffered{4};  // what the socket's threads have for the main one
  Net::TalkWebSocket _socket;
  int _connection = 0;  // which one it is
  int _retry = 0;       // so many have failed since the last good one
  Coroutines::Handle _timer;
  int _tokenRequest = 0;  // the latest
  std::optional<ChatAPI> _api;
  ChatConfig _config;
  bool _enabled = false;

  Rooms _rooms, _localrooms;  // the latter are those that the player has joined by himself
  Room _defaultRoom;
  std::map<std::string, bool, std::less<>> _roomConnectionState;  // whether it has answered
  std::vector<Unsent> _outbox;
  std::int32_t _lastIid = 0;  // the time in the number of the latest
  Id _owner;                  // whose all this is
  std::map<std::string, ChatRoomBan, std::less<>> _bans;
  std::vector<Id> _friends;
  std::int32_t _maxFriends = 0;
  std::string _splitToken = "--", _roomPostFix;
  Json _defaultClientChatroomAttributes;
};

}  // namespace Hux::Zentro
