/*
 * Sets up a sign-in button by showing the icon of one service, adding the tap handler and setting
 * the label.
 */
#include "client/session/settings/SocialButton.h"

#include <array>

void SocialButton::Init(ButtonType type, std::string_view text, const Hux::Action<>& onClick) {
  const std::array icons = {FacebookIcon, GameCenterIcon, GooglePlayIcon, AppleIcon};
  // `icons` must keep the order of ButtonType, whose value is the index.
  for (std::size_t i = 0; i < icons.size(); ++i) icons[i]->Owner().SetActive(i == static_cast<std::size_t>(type));
  Button->onClick += onClick;
  SetText(text);
  SetButtonEnabled(false);
}

void SocialButton::SetText(std::string_view text) { ButtonText->SetText(text); }

REGISTER_CLASS(SocialButton, engine::Component);
