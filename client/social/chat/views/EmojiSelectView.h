#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {

struct EmojiSelectProperties : ReactiveViewLayer::GameObjectProperties {
  Hux::Action<> onClose;
  Hux::Action<const std::string&> onSelect;  // the id of an emoji, which is also the name of its picture
};

// The emojis of the player's side, one of which he can send.
class EmojiSelectView : public ReactiveViewLayer::View<EmojiSelectProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { open_ = this; }
  static bool CloseOpen();  // false: none is open

 private:
  void OnIconClicked(const std::string& emoji);
  void OnCloseClicked();

  static inline engine::Ref<EmojiSelectView> open_;
};

}  // namespace SocialActivity
