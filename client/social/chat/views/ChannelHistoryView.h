#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "client/social/chat/Channel.h"
#include "client/social/chat/ChatActions.h"
#include "client/ui/kit/ScrollViewComponent.h"

namespace SocialActivity {

struct ChannelHistoryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Channel> channel;
  std::int32_t newMessagesSeperatorTS = 0;  // in seconds; later messages are new
  bool showNewMessagesSeperator = false;
};

// The messages of a channel. The list begins with the newest one, at the top or bottom edge as the channel's config
// says. A separator marks the messages that the player hasn't seen.
class ChannelHistoryView : public ReactiveViewLayer::View<ChannelHistoryProperties> {
 public:
  void ScrollToNewMessageSeperator();

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  void AddSeperator(ReactiveViewLayer::ViewElement& list);
  bool IsDonationCapReached(const Message& message);
  float HeightOf(const ReactiveViewLayer::ViewElement& row) { return heights_.find(row.ID)->second; }
  void OnSelectChannel(const SelectChannelAction&) { displayedInvites.clear(); }
  void OnLateUpdate();

  ReactiveViewLayer::Child<ScrollViewComponent> scrollViewComponent{this, "Scroller"};
  std::map<std::string, float, std::less<>> heights_;  // of all rows, by their ids
  int newMessagesIndex = -1;                           // index of the separator among the rows; -1: none
  // Ids of the requests shown since the player last selected a channel. Static, to outlive this view.
  static inline std::set<std::string, std::less<>> displayedInvites;
};

}  // namespace SocialActivity
