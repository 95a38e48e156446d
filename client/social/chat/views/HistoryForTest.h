#pragma once

#include "client/social/chat/views/ChannelHistoryView.h"

namespace SocialActivity {

// For tests: shows the messages of a channel, and gives access to the view that lists them.
struct HistoryForTest : ReactiveViewLayer::View<ChannelHistoryProperties> {
  ReactiveViewLayer::ElementPtr Render() override {
    latest = this;
    auto root = GetComponentRoot();
    root->Add(Element<ChannelHistoryView>("History", *props));
    return root;
  }
  ReactiveViewLayer::Child<ChannelHistoryView> history{this, "History"};
  static inline HistoryForTest* latest = nullptr;
};

}  // namespace SocialActivity
