#pragma once

#include "client/social/chat/views/ChatInputBarView.h"

namespace SocialActivity {

// Where members of an alliance write. In place of shouting they offer each other battles.
class FBChatInputBarView : public ChatInputBarView {
 protected:
  const char* Asset() const override { return "UI/SharedComponents/Chat/FBChatInputBarWidget"; }
  void AddButtons(ReactiveViewLayer::ViewElement& bar) override;

 private:
  void OnOffer();
};

}  // namespace SocialActivity
