#pragma once

#include "client/social/chat/views/MailContentView.h"
#include "toolkit/sprites/TextureWidget.h"

namespace Hux::Zentro {
class SeasonsMessage;
}

namespace SocialActivity {

// The mail that announces a new season, with a gift and a button for the leaderboards.
class SeasonsStartMessageView : public MailContentView {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  static constexpr const char* kTemplate = "UI/SharedComponents/Chat/SeasonsStartMessageWidget";
  static constexpr float kIconWidth = 88, kScrollerWidth = 900, kScrollerHeight = 128;

  const Hux::Zentro::SeasonsMessage& Message() const;
  int PictureHeight() const { return props->message->Gift.Items.empty() ? 330 : 190; }

  ReactiveViewLayer::Child<toolkit::TextureWidget> keyArtImage{this, "Image"};
};

}  // namespace SocialActivity
