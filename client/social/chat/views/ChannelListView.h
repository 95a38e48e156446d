#pragma once

#include <memory>
#include <string>

#include "client/social/chat/ChatStore.h"
#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {

struct ChannelListProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Mode> mode;
};

// The list of a mode's channels, with badges for new messages. The parent view must render it again when the mode
// changes.
class ChannelListView : public ReactiveViewLayer::View<ChannelListProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using AlliancePtr = std::shared_ptr<Hux::Zentro::Alliance>;

  ReactiveViewLayer::ElementPtr NavItem(const Channel& channel, bool isSelected);
  void OnChannelSelected(const std::string& channelId);
  void OnChannelClosed(const std::string& channelId);
  void OnMemberUpdated(const Hux::Zentro::Alliance::Member&, const AlliancePtr& alliance);
};

}  // namespace SocialActivity
