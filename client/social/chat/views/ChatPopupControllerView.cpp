/*
 * Rebuilds the chat window from the store's state at each render: the channel list, then either
 * the override content of the current channel or its history with the typing line, footer and
 * input bar. Rendering ends early without a mode or a channel, so the later steps can rely on
 * both. A change of the chat's enabled state marks the view dirty, which leads to the next render.
 */
#include "client/social/chat/views/ChatPopupControllerView.h"

#include "client/sdk/chat/ChatManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/chat/GameChatListener.h"
#include "client/social/chat/views/ChannelListView.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/IsTypingView.h"

using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

void ChatPopupControllerView::ComponentDidMount() {
  Listen(GameChatListener::onEnabled, &ChatPopupControllerView::OnChatEnabled);
}

static bool IsConnected() {
  const auto* chat = Hux::Zentro::Hub::Find<Hux::Zentro::ChatManager>();
  // With CHAT_CONNECTION_UI disabled the chat counts as connected whatever the manager reports, so
  // the spinner stays away. Otherwise a missing manager counts as disconnected.
  return FeatureKillManager::IsFeatureDisabled(FeatureKillManager::CHAT_CONNECTION_UI) ||
         (chat && chat->Enabled() && chat->AllRoomsReady());
}

ElementPtr ChatPopupControllerView::Render() {
  auto root = GetComponentRoot();
  const auto mode = chat_->CurrentMode;
  // Called before the null check, so that the loss of a mode is passed on too.
  mode_.Follow(mode);
  if (!mode) return root;
  root->Add(Bind("SidebarContainer"))->Add(Element<ChannelListView>("ChannelList", {.mode = mode}));
  const auto channel = mode->CurrentChannel();
  std::string reason;
  // The override is a callable: an empty one means the normal content, a set one creates the
  // replacement added below.
  const bool isOverridden = channel && channel->Config.channelOverride;
  auto content = root->Add(Bind("ContentContainer", GOP().SetActive(!isOverridden)));
  content->Add(Bind("LockIcon", GOP().SetActive(channel && !channel->CanView(reason))));
  auto history = content->Add(Bind("HistoryContainer"));
  history->Add(Bind("EmptyChatMessage", GOP().SetActive(!channel && mode->ID == ModeType::PRIVATE)));
  if (!channel) return root;
  if (isOverridden) {
    root->Add(Bind("OverrideContainer"))->Add(channel->Config.channelOverride());
  } else {
    RenderChannel(channel, content, history);
  }
  return root;
}

void ChatPopupControllerView::RenderChannel(const std::shared_ptr<Channel>& channel, const ElementPtr& content,
                                            const ElementPtr& history) {
  constexpr float kHeaderHeight = 73;  // the list makes room for it
  const bool hasHeader = channel->Config.inputMethod == ChannelInputMethod::Search;
  auto input = ChatInputBar(channel);
  std::string why;
  // CanPost must run first because it fills in the reason. A refusal without a reason shows no
  // info bar.
  const bool tellsWhy = !channel->CanPost(why) && !why.empty();
  const bool isShown = IsConnected();
  if (isShown) {
    // With a header, a HistoryOffset of 100 becomes 100 - 73 = 27.
    const float offset = static_cast<float>(chat_->HistoryOffset) - (hasHeader ? kHeaderHeight : 0);
    history->Add(Element<ChannelHistoryView>("ChannelHistory",
                                             {.channel = channel,
                                              .newMessagesSeperatorTS = chat_->NewMessageSeperatorTS,
                                              .showNewMessagesSeperator = chat_->ShouldShowNewMessageSeperator},
                                             GOP().SetLocalPosition({0, offset, 0})));
  } else {
    history->Add(Prefab("ChatDisconnected", "UI/SharedComponents/UI01/ChatSpinner"));
  }
  auto overRows = history->Add(Bind("OverRows"));
  overRows->Add(Bind<IsTypingView>("IsTypingMessage", {.channel = channel}));
  // While the spinner stands in for the history there is no list to scroll, so the button is left
  // out.
  if (isShown && chat_->ShouldShowNewMessageSeperator &&
      chat_->NewMessageVisibilityState != NewMessageVisibilityState::Visible) {
    const float angle = chat_->NewMessageVisibilityState == NewMessageVisibilityState::Up ? 90 : 270;
    auto button = overRows->Add(Bind("NewMessageContainer"))
                      ->Add(Prefab("NewMessageButton", "UI/SharedComponents/Chat/NewMessagesButton",
                                   GOP().SetOnClick(this, &ChatPopupControllerView::GoToNewMessages)));
    button->Add(Bind("Button", GOP().SetLocalRotation(engine::AngleAxis(angle, {0, 0, 1}))));
  }

  auto footer = content->Add(Bind("FooterContainer"));
  // A search field goes into the header, other input into the footer; a channel may also have
  // none.
  if (input) (hasHeader ? content->Add(Bind("HeaderContainer")) : footer)->Add(std::move(input));
  if (tellsWhy) {
    footer->Add(Prefab("InfoBar", "UI/SharedComponents/Chat/ChatInfoBarWidget"))
        ->Add(Bind("TextLabel", GOP().SetLabelText(why)));
  }
}

void ChatPopupControllerView::GoToNewMessages() {
  // The history is not rendered while disconnected, so the child can be null.
  if (channelHistoryView) channelHistoryView->ScrollToNewMessageSeperator();
}

}  // namespace SocialActivity
