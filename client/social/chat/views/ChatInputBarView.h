#pragma once

#include <memory>
#include <string>

#include "client/social/chat/Channel.h"
#include "client/social/chat/ChatActions.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/controls/TextInput.h"

namespace SocialActivity {

struct ChatInputBarProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Channel> channel;
  std::string buttonText = "ID_SEND";
};

// The bar in which the player types messages to a channel, or words to search for. Unsent text stays a draft of the
// channel.
class ChatInputBarView : public ReactiveViewLayer::View<ChatInputBarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override { SaveDraft(); }

 protected:
  enum class Tool { None, Keyboard, Emojis };

  void ComponentWillUpdate(const Properties& newProps) override;
  virtual const char* Asset() const { return "UI/SharedComponents/Chat/ChatInputBarWidget"; }
  virtual void AddButtons(ReactiveViewLayer::ViewElement& bar);  // not called for the search bar

 private:
  std::shared_ptr<engine::OnScreenKeyboard> OpenKeyboard();
  void OnUpdate();
  void SaveDraft();  // saves the text if the player is typing
  void SwitchTool(Tool tool);
  std::string Draft() const;

  void Send();
  void OnSendButton();
  static void Submit(const std::string& text, MessageType kind, engine::Json attributes);
  void OnEmojiButton();
  void CloseEmojis();
  void SendEmoji(const std::string& emoji);
  void ToggleShout();

  ReactiveViewLayer::Child<toolkit::TextInput> field_{this, "TextBG"};
  MessageType type = MessageType::Normal;
  Tool tool_ = Tool::None;  // the open tool
};

}  // namespace SocialActivity
