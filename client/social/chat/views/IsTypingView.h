#pragma once

#include <memory>
#include <string>

#include "client/social/chat/Channel.h"
#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {

struct IsTypingProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Channel> channel;
};

// A label that shows who is typing. It also notifies the other players when the local player is typing.
class IsTypingView : public ReactiveViewLayer::View<IsTypingProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
  void ComponentWillUnmount() override { Fade(0); }

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  void OnIsTyping(Hux::Zentro::Id uid, const std::string& channelId);
  void OnUpdate();
  void BroadcastTyping();
  void Fade(float seconds);

  float secondsLeft_ = 0;       // seconds until the label disappears
  float sendBroadcastTime = 0;  // seconds until the other players are notified again
};

}  // namespace SocialActivity
