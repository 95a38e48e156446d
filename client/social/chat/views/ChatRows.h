#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "client/social/chat/Channel.h"
#include "client/ui/view/ViewContext.h"
#include "engine/core/Entry.h"

namespace SocialActivity {

// How entries of one kind look in the list of a channel. The file that defines their view registers it:
//
//   const ChatRow joined("alliance-join", &ChatRow::CreateRow<AllianceMessageView>, 55);
//
// Kinds:
// - chat: "chat", "chat-repeat", "chat-emoji", "chat-friendlyBattle", and alliance events, such as "alliance-join"
// - invitations: "item_help", "timer_help", "alliance_join"; "alliance_join-sent" is the player's own request,
//   "alliance_join-request" another player's
// - others: "reward", "mail", "alliance-found", "alliance-recommended", "alliance-none"
//
// Entries without a row for their kind and context are hidden, because the backend may send unknown types.
struct ChatRow : engine::Entry<ChatRow> {
  using Make = ReactiveViewLayer::ElementPtr (*)(std::string id, MessageViewProperties props);

  // For chat items: messages of players, and events of an alliance.
  ChatRow(std::string_view kind, Make make, int height, int fontSize = 0)
      : Entry(kind), make(make), height(height), fontSize(fontSize), context(MessageContext::Chat) {}
  // For entries of another context.
  ChatRow(std::string_view kind, Make make, int height, MessageContext context)
      : Entry(kind), make(make), height(height), fontSize(0), context(context) {}

  // Creates the row as a view of class T, which takes MessageViewProperties.
  template <class T>
  static ReactiveViewLayer::ElementPtr CreateRow(std::string id, MessageViewProperties props) {
    return ReactiveViewLayer::ViewContext::Element<T>(std::move(id), std::move(props));
  }

  static const ChatRow* For(const Message& message);  // null if the message isn't shown
  float HeightOf(const Message& message) const;

  const Make make;
  const int height;    // with one line of text
  const int fontSize;  // of text that may take several lines; 0: the height is fixed
  const MessageContext context;
};

// Returns the size of a message's text, wrapped as in its row. The size is cached.
engine::Vector2 ChatTextSize(const Message& message);

// Returns a channel's input bar, or the button in its place; null if the channel has neither.
ReactiveViewLayer::ElementPtr ChatInputBar(const std::shared_ptr<Channel>& channel);

}  // namespace SocialActivity
