/*
 * Dresses recipe buttons by style, spreads them along curves and fills the tooltip of a queued
 * recipe. CraftOption::Initialize runs the CraftButton version first for the icons and the lock,
 * then sets the card's own background, fill and border. The layout does not watch its children, so
 * Reposition has to be called again after children are added or removed or the widget is resized.
 */
#include "client/economy/crafting/CraftOption.h"

REGISTER_CLASS(CraftButton, engine::Component);
REGISTER_CLASS(CraftOption, CraftButton);
REGISTER_CLASS(CraftOptionLayout, engine::Component);
REGISTER_CLASS(CraftQueueItemTooltip, engine::Component);

void CraftButton::Initialize(const std::string& iconPath, Style style) {
  const bool isDisabled = style == Style::Disabled;
  Icon->SetBaseTexturePath(iconPath);
  IconDisabled->SetBaseTexturePath(iconPath);
  Icon->SetRendering(!isDisabled);
  IconDisabled->SetRendering(isDisabled);
  LockIcon->SetRendering(isDisabled);
}

void CraftOption::Initialize(const std::string& iconPath, Style style) {
  CraftButton::Initialize(iconPath, style);
  const bool isEmpty = style == Style::Empty;
  Background->SetRendering(style != Style::Drag);
  Fill->SetRendering(!isEmpty);
  Fill->SetColor(style == Style::Enabled || style == Style::Drag ? PrimaryFillColor : SecondaryFillColor);
  Border->SetRendering(isEmpty);
  Border->SetColor(isEmpty ? SecondaryFillColor : PrimaryFillColor);
  FillDark->SetColor(isEmpty ? SecondaryFillInnerColor : PrimaryFillInnerColor);
  BackgroundDisc->SetLocalScale(engine::Vector3(BackgroundDiscScale));
}

void CraftOptionLayout::Reposition() {
  const auto* widget = Owner().Get<toolkit::Widget>();
  const auto width = static_cast<float>(widget->Width());
  const auto height = static_cast<float>(widget->Height());
  // The extra step keeps the children off both ends of the curves: three children sit at 1/4, 2/4
  // and 3/4, a single one at 1/2.
  const auto steps = static_cast<float>(Owner().Children().size() + 1);
  float step = 0;
  for (const auto& child : Owner().Children()) {
    const float fraction = ++step / steps;
    child->SetLocalPosition({width * (HLayoutCurve.At(fraction) - 0.5f), height * VLayoutCurve.At(fraction), 0});
  }
}

void CraftQueueItemTooltip::Initialize(const std::string& title, const std::string& info, const std::string& duration) {
  TitleLabel->SetText(title);
  InfoLabel->SetText(info);
  DurationLabel->SetText(duration);
}
