#pragma once

#include <string>

#include "client/social/chat/Message.h"
#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {

// The text of a message, in the language in which the player wants to read it.
std::string ShownText(const Message& message);

// A row of the chat. It is rendered again for another message, and at intervals to update the message's age.
class MessageRow : public ReactiveViewLayer::View<MessageViewProperties> {
 public:
  void ComponentDidMount() override;

 protected:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using Color = engine::Color;

  const Hux::Zentro::ChatItem& Item() const { return *props->message->chatItem; }
  int Height() const;  // the row's height in the list
  // Fills the parts of a template for the sender and the time: PlayerNameLabel, MessageTime and PlayerIconContainer.
  // Colors the names of the player and their allies as on the map or, with `colorsAllNames`, all names.
  void AddSender(const ElementPtr& row, bool colorsAllNames) const;
  // Adds the message's text. Its bubble is as wide as the text, but at least `minWidth`.
  void AddText(const ElementPtr& row, int minWidth = 0) const;
  void OnClicked();  // opens a menu for the sender and the message
  void Rerender();

  bool ShouldComponentUpdate(const Properties& newProps, const State&) override {
    const ReactiveViewLayer::GameObjectProperties& objectProperties = newProps;
    return isStale_ || newProps.message != props->message || !(objectProperties == *props);
  }
  void ComponentDidUpdate() override { isStale_ = false; }

 private:
  void OnTick();

  bool isStale_ = false;  // the row must be rendered again although its message is the same
};

}  // namespace SocialActivity
