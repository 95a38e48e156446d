#pragma once

#include "client/social/chat/views/ChannelHistoryView.h"

namespace SocialActivity {

// For tests: shows the messages of a channel, and gives access to the view that lists them.
struct HistoryStage : ReactiveViewLayer::View<ChannelHistoryProperties> {
  ReactiveViewLayer::ElementPtr Render() override {
    latest = this;
    auto root = GetComponentRoot();
    root->Add(Element<ChannelHistoryView>("History", *props));
    return root;
  }
  ReactiveViewLayer::Child<ChannelHistoryView> history{this, "History"};
  static inline HistoryStage* latest = nullptr;
};

}  // namespace SocialActivity
