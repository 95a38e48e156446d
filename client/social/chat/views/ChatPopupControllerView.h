#pragma once

#include <memory>

#include "client/social/chat/views/ChannelHistoryView.h"
#include "client/social/chat/views/FollowedMode.h"

namespace SocialActivity {

// The full-screen chat: the channels of a mode on the left, the messages of the open channel and its input bar on the
// right.
class ChatPopupControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using ElementPtr = ReactiveViewLayer::ElementPtr;

  void RenderChannel(const std::shared_ptr<Channel>& channel, const ElementPtr& content, const ElementPtr& history);
  void GoToNewMessages();
  void OnChatEnabled(bool) { MarkDirty(); }

  ReactiveViewLayer::FromStore<Store> chat_{this};
  FollowedMode mode_{this};
  ReactiveViewLayer::Child<ChannelHistoryView> channelHistoryView{this, "ChannelHistory"};
};

}  // namespace SocialActivity
