// Texts in place of rows and input bars that are still to come.
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {
namespace {

using ReactiveViewLayer::ElementPtr;

// Shows the ticker text made from the chat item. A message without a chat item shows its ID,
// because the pointer may be null and is tested before it is dereferenced.
struct PlainRow : ReactiveViewLayer::View<MessageViewProperties> {
  ElementPtr Render() override {
    const auto& item = props->message->chatItem;
    auto root = GetComponentRoot();
    root->Add(Prefab("Text", "UI/SharedComponents/Chat/PlainRow",
                     GOP().SetLabelText(item ? ChatUtils::GetChatTickerTextFromChatItem(*item) : props->message->ID())));
    return root;
  }
};

const ChatRow talk("chat", &ChatRow::Of<PlainRow>, 80, 24);
const ChatRow repeated("chat-repeat", &ChatRow::Of<PlainRow>, 30, 24);
const ChatRow mail("mail", &ChatRow::Of<PlainRow>, 130);

}  // namespace

// Ignores the message, so a long text gets the same height as a short one.
float ChatTextHeight(const Message&) { return 24; }
// Returns null for every channel, so a caller must cope with getting no element.
ElementPtr ChatInputBar(const std::shared_ptr<Channel>&) { return nullptr; }

}  // namespace SocialActivity
