#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {

struct EmojiSelectProperties : ReactiveViewLayer::GameObjectProperties {
  Hux::Action<> onClose;
  Hux::Action<const std::string&> onSelect;  // the id of an emoji, which is also the name of its picture
};

// Lets the player send one of their faction's emojis.
class EmojiSelectView : public ReactiveViewLayer::View<EmojiSelectProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnIconClicked(const std::string& emoji);
  void OnCloseClicked();
};

}  // namespace SocialActivity
