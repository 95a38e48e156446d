#pragma once

#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"
#include "toolkit/controls/Button.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A button that signs the player in at another service. StyleGuide::AddSocialButton creates it.
class SocialButton : public engine::Component {
 public:
  enum class ButtonType { Facebook, GameCenter, GooglePlay, Apple };

  engine::Ref<toolkit::Sprite> FacebookIcon, GameCenterIcon, GooglePlayIcon, AppleIcon;
  engine::Ref<toolkit::Button> Button;
  engine::Ref<toolkit::Label> ButtonText;

  // The button ignores taps until it is enabled.
  void Init(ButtonType type, std::string_view text, const Hux::Action<>& onClick);
  void SetText(std::string_view text);
  bool buttonEnabled() const { return Button->IsEnabled(); }
  void SetButtonEnabled(bool enabled) { Button->SetEnabled(enabled); }

  static void describe(auto& type) {
    Fields<&SocialButton::FacebookIcon, &SocialButton::GameCenterIcon, &SocialButton::GooglePlayIcon,
           &SocialButton::AppleIcon, &SocialButton::Button, &SocialButton::ButtonText>(type);
  }
};
