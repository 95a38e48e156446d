#pragma once

#include "client/social/chat/views/ChatInputBarView.h"

namespace SocialActivity {

// The input bar for the alliance's general channel, which offers friendly battles in place of shouts.
class FBChatInputBarView : public ChatInputBarView {
 protected:
  const char* Asset() const override { return "UI/SharedComponents/Chat/FBChatInputBarWidget"; }
  void AddButtons(ReactiveViewLayer::ViewElement& bar) override;

 private:
  void OnOffer();
};

}  // namespace SocialActivity
