#pragma once

#include <memory>
#include <set>
#include <string>

#include "client/session/ModeType.h"
#include "client/social/chat/Channel.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

namespace SocialActivity {

struct MiniChatMessageProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Channel> channel;  // may be null, for example without an alliance
  ModeType modeID{};
};

// The two newest messages of a channel, one per line. Emojis from other players fly out of it.
class MiniChatMessageView : public ReactiveViewLayer::View<MiniChatMessageProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { ComponentDidUpdate(); }
  void ComponentDidUpdate() override;

 private:
  struct Line {
    std::string name, text;
  };
  template <class T>
  using Child = ReactiveViewLayer::Child<T>;

  Line MakeLine(const Message& message) const;
  static void Arrange(const toolkit::Label& name, toolkit::Label& text);
  void ShowEmoji(const Message& newest);

  Child<toolkit::Label> upperNameLabel{this, "UPlayerNameLabel"}, upperTextLabel{this, "UMessageLabel"};
  Child<toolkit::Label> lowerNameLabel{this, "LPlayerNameLabel"}, lowerTextLabel{this, "LMessageLabel"};
  std::set<std::string> seenEmojis;  // ids of messages whose emoji has been shown
};

}  // namespace SocialActivity
