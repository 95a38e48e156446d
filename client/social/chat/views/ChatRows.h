#pragma once

#include <memory>
#include <string>

#include "client/social/chat/Channel.h"
#include "client/ui/view/ViewContext.h"
#include "engine/core/Entry.h"

namespace SocialActivity {

// How entries of one kind look in the list of a channel. The file that has their view enters it:
//
//   const ChatRow joined("alliance-join", &ChatRow::Of<AllianceMessageView>, 55);
//
// Kinds are the types of an alliance's events, such as "alliance-join"; the categories of invitations, "item_help",
// "timer_help", "alliance_join", of which the player's own requests are "alliance_join-sent" and those of others
// "alliance_join-request"; "reward", of the log; "chat", "chat-repeat", "chat-emoji", "chat-friendlyBattle"; "mail";
// "alliance-found", "alliance-recommended", "alliance-none". What has no entry is not shown.
struct ChatRow : engine::Entry<ChatRow> {
  using Make = ReactiveViewLayer::ElementPtr (*)(std::string id, MessageViewProperties props);

  ChatRow(std::string_view kind, Make make, int height, int fontSize = 0)
      : Entry(kind), make(make), height(height), fontSize(fontSize) {}

  // A view that takes MessageViewProperties.
  template <class T>
  static ReactiveViewLayer::ElementPtr Of(std::string id, MessageViewProperties props) {
    return ReactiveViewLayer::ViewContext::Element<T>(std::move(id), std::move(props));
  }

  static const ChatRow* For(const Message& message);  // null: it is not shown
  float HeightOf(const Message& message) const;

  const Make make;
  const int height;    // with one line of text
  const int fontSize;  // of a text that may have more of them; 0: it is always as high
};

// How large the text of a message is, wrapped as in its row. It is measured once.
engine::Vector2 ChatTextSize(const Message& message);

// Where the player writes in that channel, or the button that it has in place of that; null without either.
ReactiveViewLayer::ElementPtr ChatInputBar(const std::shared_ptr<Channel>& channel);

}  // namespace SocialActivity
