#pragma once

#include <array>
#include <cstddef>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/Button.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// The game's main kind of button ("call to action"). StyleGuide creates it:
//
//   CTAButton* button = StyleGuide::AddCtaButton(*container);
//   button->SetMode(CTAButton::Mode::OneLine);
//   button->SetState("ID_UI_OK");
//   button->SetOnClickCallback({this, &HarvesterPopup::OnCollect});
class CTAButton : public engine::Component {
 public:
  enum class Mode { TwoLinesWithIcon, TwoLines, OneLineWithIcon, OneLine };  // layout of the texts and the icon
  enum class Style {
    Undefined,
    Active,
    Insufficient,  // the player cannot pay the price
    Disabled,      // still reports clicks, but silently
  };
  enum class StyleColor { Primary, Secondary, Secondary2, Destructive };

  // ---- Sprites
  static constexpr const char* buttonDisabled = "ui_01_primaryButtonDisabled_01";
  static constexpr const char* primaryButtonNormal = "ui_01_primaryButtonNormal_01";
  static constexpr const char* primaryButtonPressed = "ui_01_primaryButtonPressed_01";
  static constexpr const char* secondaryButtonNormal = "ui_01_secondaryButtonNormal_01";
  static constexpr const char* secondaryButtonPressed = "ui_01_secondaryButtonPressed_01";
  static constexpr const char* secondary2ButtonNormal = "ui_01_goldButtonNormal_01";
  static constexpr const char* secondary2ButtonPressed = "ui_01_goldButtonNormal_01";
  static constexpr const char* destructiveButtonNormal = "ui_01_tertiaryButtonNormal_01";
  static constexpr const char* destructiveButtonPressed = "ui_01_tertiaryButtonPressed_01";

  // ---- Margins
  static constexpr int textBuff = 18;  // difference in width between the button and the label of OneLine
  // The button's sprite includes a shadow, most of it at the bottom.
  static constexpr int shadowOffsetLeft = 4, shadowOffsetRight = 4, shadowOffsetTop = 2, shadowOffsetBottom = 6;

  // ---- Texts and icon
  void SetMode(Mode mode);  // call SetState afterwards
  void HideAllModes();
  // Sets the texts and the icon; those that the mode lacks are not shown. The button doesn't strike through
  // `strikeThroughText` itself: pass the result of StyleGuide::FormatSlashed.
  void SetState(std::string_view label1Text, std::string_view label2Text = {}, std::string_view iconPath = {},
                Style style = Style::Active, StyleColor styleColor = StyleColor::Primary,
                std::string_view strikeThroughText = {});
  void SetStateForPurchase(std::string_view label1Text, std::string_view label2Text, std::string_view iconPath,
                           bool canBuyThrough, bool enoughCurrency, bool showAsDisabled = false,
                           std::string_view strikeThroughText = {});
  bool SetStyle(Style style, StyleColor styleColor);  // returns false if nothing changes

  // ---- Colors of the texts and the icon, by style
  engine::Color active_labelColor() const;
  static engine::Color active_iconColor();
  static engine::Color insufficient_labelColor();
  static engine::Color insufficient_iconColor();
  static engine::Color disabled_labelColor();
  static engine::Color disabled_iconColor();

  // ---- Touches
  void SetOnClickCallback(const Hux::Action<>& cb) { onClickCb = cb; }      // replaces the previous one
  void SetOnPressCallback(const Hux::Action<bool>& cb) { onPressCb = cb; }  // replaces the previous one
  void TriggerOnClick() { OnClick(); }                                      // simulates a tap
  void TriggerOnPress(bool isPressed);
  void SetButtonEnabled(bool enabled);
  toolkit::Button* GetButton() {
    Initialize();
    return Button.Get();
  }
  void SetDisableAudio(bool disable) { disableAudio = disable; }

  // ---- Size and appearance
  void SetWidth(int width);
  void SetHeight(int height);
  void SetDimensions(int width, int height);
  void SetContentScale(float scale);  // scales only the layout of the current mode
  void SetTwoLineContentScale(float scale);
  bool IsVisible() const { return isVisible; }
  void SetVisible(bool visible);
  bool FadeInAndOut() const { return fadeInAndOut; }
  void SetFadeInAndOut(bool fade) { fadeInAndOut = fade; }
  void TurnOnVfx() { ShowVfx(true); }
  void TurnOffVfx() { ShowVfx(false); }
  void RefreshVfx();
  void EnableNotificationBadge(bool enable);
  void UpdateNotifBadgePosition(float width, float height);  // takes half the size of the button

  void Remember(engine::InitialState& initialState) override;

 protected:
  void OnStart() override { Initialize(); }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  // The parts that show a mode. Parts that the mode lacks are null.
  struct Layout {
    Ref<toolkit::Widget> object;
    Ref<Hux::AlignUIElements> aligner;
    Ref<toolkit::Label> label1, label2, strikeThrough;
    Ref<Hux::UITextureRef> icon;
  };
  void Initialize();
  static Layout FindLayout(engine::SceneObject& button, std::string_view name);
  Layout& CurrentLayout() { return m_layouts[static_cast<std::size_t>(mode)]; }
  void Colorize();
  void UpdateLayout(Layout& layout, bool isLabel1New, bool isLabel2New, bool isStrikeThroughNew, bool isIconNew);
  void FitRow(const Layout& layout) const;
  void ShowVfx(bool on);
  void FitParts();
  void OnClick();
  void OnPress(bool isPressed);
  void OnButtonClick(engine::SceneObject*) { OnClick(); }
  void OnButtonPress(engine::SceneObject*, bool isPressed) { OnPress(isPressed); }

  Ref<toolkit::Widget> Widget;
  Ref<toolkit::Button> Button;
  Ref<toolkit::Sprite> ButtonSprite, NotificationBadge;
  Ref<toolkit::Widget> HexPattern, TehlaniNoise;
  std::array<Layout, 4> m_layouts;  // by mode

  Hux::Action<> onClickCb;
  Hux::Action<bool> onPressCb;
  Mode mode = Mode::TwoLinesWithIcon;
  Style style = Style::Undefined;
  StyleColor styleColor = StyleColor::Primary;
  std::string label1Text, label2Text, strikeThroughText, iconPath;
  bool isModeDirty = false;  // SetState has not been called since SetMode
  bool isVisible = true;
  bool fadeInAndOut = false;
  bool disableAudio = false;
  bool m_initialized = false;
};
