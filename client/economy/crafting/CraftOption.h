#pragma once

#include <string>

#include "client/ui/widgets/UITextureRef.h"
#include "engine/anim/Curve.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A button for a recipe: shows its icon, or a gray one with a lock.
class CraftButton : public engine::Component {
 public:
  enum class Style { Enabled, Disabled, Empty, Drag };  // Empty: a free slot; Drag: follows the finger

  engine::Ref<Hux::UITextureRef> Icon, IconDisabled;
  engine::Ref<toolkit::Sprite> LockIcon;
  // Set by the code that owns the button:
  int Index = 0;
  Style CardStyle = Style::Enabled;
  std::string Recipe;

  virtual void Initialize(const std::string& iconPath, Style style);

  static void describe(auto& type) {
    Fields<&CraftButton::Icon, &CraftButton::IconDisabled, &CraftButton::LockIcon, &CraftButton::Index,
           &CraftButton::CardStyle>(type);
  }
};

// A CraftButton that looks like a card, with colors for each style.
class CraftOption : public CraftButton {
 public:
  engine::Ref<toolkit::Widget> Background;
  engine::Ref<toolkit::Sprite> Fill, FillDark, Border;
  engine::Color PrimaryFillColor{100 / 255.f, 161 / 255.f, 225 / 255.f, 234 / 255.f};
  engine::Color SecondaryFillColor{221 / 255.f, 221 / 255.f, 221 / 255.f, 234 / 255.f};
  engine::Color PrimaryFillInnerColor{54 / 255.f, 54 / 255.f, 54 / 255.f, 82 / 255.f};
  engine::Color SecondaryFillInnerColor{54 / 255.f, 54 / 255.f, 54 / 255.f, 234 / 255.f};
  engine::Ref<engine::SceneObject> BackgroundDisc;
  float BackgroundDiscScale = 1;

  void Initialize(const std::string& iconPath, Style style) override;

  static void describe(auto& type) {
    Fields<&CraftOption::Background, &CraftOption::Fill, &CraftOption::FillDark, &CraftOption::Border,
           &CraftOption::PrimaryFillColor, &CraftOption::SecondaryFillColor, &CraftOption::PrimaryFillInnerColor,
           &CraftOption::SecondaryFillInnerColor, &CraftOption::BackgroundDisc, &CraftOption::BackgroundDiscScale>(
        type);
  }
};

// Spreads its children over its widget, along two curves from 0 to 1.
class CraftOptionLayout : public engine::Component {
 public:
  engine::Curve VLayoutCurve, HLayoutCurve;

  void Reposition();

  static void describe(auto& type) { Fields<&CraftOptionLayout::VLayoutCurve, &CraftOptionLayout::HLayoutCurve>(type); }
};

// Describes a queued recipe.
class CraftQueueItemTooltip : public engine::Component {
 public:
  engine::Ref<toolkit::Label> TitleLabel, InfoLabel, DurationLabel;

  void Initialize(const std::string& title, const std::string& info, const std::string& duration);

  static void describe(auto& type) {
    Fields<&CraftQueueItemTooltip::TitleLabel, &CraftQueueItemTooltip::InfoLabel,
           &CraftQueueItemTooltip::DurationLabel>(type);
  }
};
