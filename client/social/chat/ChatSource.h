#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/chat/ChatManager.h"
#include "client/social/chat/Source.h"
#include "client/world/data/ClientContinentContext.h"

namespace SocialActivity {

// Filters messages by their attribute "type" or "eventType": accepts the values in `types`, or any value if `types` is
// nullopt. Messages without the attribute are accepted unless `isRequired`.
struct TypeFilter {
  std::optional<std::set<std::string, std::less<>>> types;
  bool isRequired = false;
};

// The messages of a chat room. Messages that a player sends within five minutes are grouped.
class ChatSource : public Source, public ITextInputAccepter, public std::enable_shared_from_this<ChatSource> {
 public:
  using Room = Hux::Zentro::ChatManager::Room;
  using Filter = TypeFilter;

  explicit ChatSource(Room room, Filter messageTypes = {}, Filter eventTypes = {}, std::string channelId = {});
  void BuildMessageList();

  bool GetMore() override;
  bool AcceptEmptyInput() const override { return false; }
  void SubmitInput(const std::string& text, const engine::Json& attributes) override;
  void SaveInput(const std::string& text) override;
  std::string SavedInput() const override;  // shared by all sources of the same room

  void OnChatUpdated(const std::string& roomName);
  void OnTranslationUpdated();
  void Refresh();  // rebuilds the list, for example after a player was blocked

 protected:
  virtual Entry CreateMessage(const Message::ChatItem& item, bool isRepeatSender,
                              const Message::ChatItem& firstItem) const;

 private:
  bool IsWanted(const Hux::Zentro::ChatItem& item) const;
  bool IsRepeat(const Hux::Zentro::ChatItem& firstItem, const Hux::Zentro::ChatItem& item) const;
  void TranslateIfWanted(const Hux::Zentro::ChatItem& item) const;
  Entry ReuseOrCreateMessage(const Message::ChatItem& item, bool isRepeatSender, const Message::ChatItem& firstItem,
                             Entries::const_iterator& searchStart) const;
  void EchoLocalMessage(const std::string& text, engine::Json attributes);
  void OnSent(const std::string& error, const std::string& id, const std::string& text);
  void WorkOnNotificationQueue();
  std::string DraftKey() const;
  static std::string DraftKey(std::string_view roomOrChannel);
  void MoveDraftToRoom();  // moves a draft written before the room was available into the room

  const Room room;  // null: no messages, and none can be sent
  const Filter msgTypeMap, eventTypeMap;
  const std::string channelId;
  std::vector<std::string> notificationQueue;  // ids of messages whose recipients are yet to be notified
};

// Rallies started by alliance members.
class RallySource : public ChatSource {
 public:
  RallySource(Room room, std::shared_ptr<ClientContinentContext> context);

 protected:
  Entry CreateMessage(const Message::ChatItem& item, bool isRepeatSender,
                      const Message::ChatItem& firstItem) const override;

 private:
  bool CanJoin(const Hux::Zentro::ChatItem& item) const;

  const std::shared_ptr<ClientContinentContext> context;
};

}  // namespace SocialActivity
