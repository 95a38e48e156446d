#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "client/social/chat/Channel.h"
#include "client/ui/kit/ScrollViewComponent.h"

namespace SocialActivity {

struct ChannelHistoryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Channel> channel;
  std::int32_t newMessagesSeperatorTS = 0;  // what came later is new
  bool showNewMessagesSeperator = false;
  bool hasFooter = true;  // else the list reaches down to the edge
};

// What there is in a channel, the newest at the start of the list. A line separates what the player has not seen yet.
class ChannelHistoryView : public ReactiveViewLayer::View<ChannelHistoryProperties> {
 public:
  void ScrollToNewMessageSeperator();

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  void AddSeperator(ReactiveViewLayer::ViewElement& list);
  bool IsGivenAll(const Message& message);
  float HeightOf(const ReactiveViewLayer::ViewElement& row) { return heights_.find(row.ID)->second; }
  void OnLateUpdate();

  ReactiveViewLayer::Child<ScrollViewComponent> scrollViewComponent{this, "Scroller"};
  std::map<std::string, float, std::less<>> heights_;     // of all rows, by their ids
  int newMessagesIndex = -1;                              // of the line among them; -1: there is none
  std::set<std::string, std::less<>> displayedInvites;  // that the player has seen in this channel
};

}  // namespace SocialActivity
