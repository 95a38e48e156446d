// What stands below the entries of a channel, or above them.
#include "client/session/FeatureKillManager.h"
#include "client/social/chat/Utils.h"
#include "client/social/chat/views/ChatInputBarView.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/FBChatInputBarView.h"
#include "client/ui/kit/CTAButtonView.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {
namespace {

// One thing that the player can do there.
struct SingleButtonInputBarView : ReactiveViewLayer::View<CTAButtonProperties> {
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    root->Add(Prefab("InputBar", "UI/SharedComponents/Chat/SingleButtonInputBarWidget"))
        ->Add(Bind("ButtonContainer"))
        ->Add(CTAButtonView::OneLineContainerSized("Button", *props));
    return root;
  }
};

}  // namespace

ElementPtr ChatInputBar(const std::shared_ptr<Channel>& channel) {
  using ReactiveViewLayer::ViewContext;
  switch (channel->Config.inputMethod) {
    case ChannelInputMethod::Text:
      return channel->ID == Utils::DefaultAllianceChannelID
                 ? ViewContext::Element<FBChatInputBarView>("InputBar", {.channel = channel})
                 : ViewContext::Element<ChatInputBarView>("InputBar", {.channel = channel});
    case ChannelInputMethod::Search:
      return ViewContext::Element<ChatInputBarView>("InputBar", {.channel = channel, .buttonText = "ID_SEARCH"});
    case ChannelInputMethod::ClaimAllGifts: {
      CTAButtonProperties claim;
      claim.label1 = "ID_CLAIM_ALL";
      claim.style = channel->IsActionable() ? CTAButton::Style::Active : CTAButton::Style::Disabled;
      claim.onClick = [] { Dispatcher::Dispatch(ClaimAllGiftsClicked{}); };
      return ViewContext::Element<SingleButtonInputBarView>("InputBar", claim);
    }
    default: return nullptr;
  }
}

}  // namespace SocialActivity
