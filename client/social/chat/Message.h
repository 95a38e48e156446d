#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "client/sdk/chat/ChatItem.h"
#include "client/sdk/chat/MessengerMessage.h"
#include "client/sdk/social/Alliance.h"
#include "client/sdk/social/Invite.h"
#include "client/session/logs/LogEntryData.h"
#include "client/ui/view/GameObjectProperties.h"

namespace SocialActivity {

enum class MessageContext : std::int32_t {
  Unknown,
  RecommendedAlliance,
  SearchedAlliance,
  System,
  Log,
  Chat,
  Invite,
  NoSearchResults,  // shown in place of search results
};

// One entry in a channel of the chat. At most one of its contents is set.
struct Message {
  using ChatItem = std::shared_ptr<Hux::Zentro::ChatItem>;

  Message(ChatItem item, bool isActionable)
      : chatItem(std::move(item)), messageContext(MessageContext::Chat), isActionable(isActionable) {}
  Message(ChatItem item, float height, bool isRepeat)
      : chatItem(std::move(item)), messageContext(MessageContext::Chat), isRepeatSender(isRepeat), textHeight(height) {}
  Message(std::shared_ptr<Hux::Zentro::Invite> about, bool isActionable)
      : invite(std::move(about)), messageContext(MessageContext::Invite), isActionable(isActionable) {}
  Message(std::shared_ptr<LogEntryData> entry, bool isActionable)
      : logEntry(std::move(entry)), messageContext(MessageContext::Log), isActionable(isActionable) {}
  explicit Message(std::shared_ptr<Hux::Zentro::MessengerMessage> mail, bool isActionable = false)
      : systemMessage(std::move(mail)), messageContext(MessageContext::System), isActionable(isActionable) {}
  explicit Message(std::shared_ptr<Hux::Zentro::Alliance> found, MessageContext context = MessageContext::Unknown)
      : alliance(std::move(found)), messageContext(context) {}

  std::string ID() const;
  std::int32_t TS() const;  // in seconds of the server's clock
  bool operator==(const Message& other) const;
  std::size_t GetHashCode() const { return std::hash<const void*>()(Content() ? Content() : this); }

  ChatItem chatItem;
  std::shared_ptr<Hux::Zentro::Invite> invite;
  std::shared_ptr<LogEntryData> logEntry;
  std::shared_ptr<Hux::Zentro::MessengerMessage> systemMessage;
  std::shared_ptr<Hux::Zentro::Alliance> alliance;
  MessageContext messageContext = MessageContext::Unknown;
  bool isActionable = false;                    // waits for an action of the player
  bool isRepeatSender = false;                  // grouped with an earlier message by the same sender
  ChatItem firstChatItemInSequence;             // the first message of its group
  mutable std::string measuredText;             // the text that was last measured
  mutable float textWidth = 0, textHeight = 0;  // the size of `measuredText`

 private:
  const void* Content() const;  // the content that is set, or null
};

struct MessageViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const Message> message;
};

}  // namespace SocialActivity
