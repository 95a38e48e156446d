/*
 * Drives a button that holds four prepared layouts, one per mode, and renders one of them at a
 * time. Initialize finds the parts once, and the public methods that touch them start it on
 * demand, so callers need not wait for OnStart. SetMode picks the layout and marks it dirty;
 * SetState then applies the style, writes the texts that changed and refits the row. Size changes
 * go through FitParts, which moves the sprite, the effects and the badge and refits the rows. Taps
 * and simulated taps meet in OnClick, which drops them while the button is invisible.
 */
#include "client/ui/kit/CTAButton.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/ui/kit/StyleGuide.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using Hux::Util::FindComponentUnder;

REGISTER_CLASS(CTAButton, engine::Component);

// ---- Parts

void CTAButton::Initialize() {
  if (m_initialized) return;
  // Set before the rest because ShowVfx and HideAllModes below call Initialize themselves; with
  // the flag set at the end they would recurse without end.
  m_initialized = true;
  engine::SceneObject& owner = Owner();
  Widget = owner.Get<toolkit::Widget>();
  Button = FindComponentUnder<toolkit::Button>(&owner, "Button");
  ButtonSprite = Button->Owner().Get<toolkit::Sprite>();
  HexPattern = FindComponentUnder<toolkit::Widget>(&owner, "HexPattern");
  TehlaniNoise = FindComponentUnder<toolkit::Widget>(&owner, "TehlaniNoise");
  ShowVfx(false);
  toolkit::Listener& listener = toolkit::Listener::Get(Button->Owner());
  listener.onClick += {this, &CTAButton::OnButtonClick};
  listener.onPress += {this, &CTAButton::OnButtonPress};
  NotificationBadge = FindComponentUnder<toolkit::Sprite>(&owner, "NotifBadge");
  // The badge object stays active, and EnableNotificationBadge switches just its rendering.
  NotificationBadge->Owner().SetActive(true);
  NotificationBadge->SetRendering(false);
  // The order must match the Mode enum, because CurrentLayout uses the mode as an index.
  m_layouts = {FindLayout(owner, "TwoLinesWithIcon"), FindLayout(owner, "TwoLines"),
               FindLayout(owner, "OneLineWithIcon"), FindLayout(owner, "OneLine")};
  HideAllModes();
}

// Collects the parts of one layout. The layout object is made active here, since modes are shown
// and hidden through rendering and not through the active flag. Callers have to check the parts
// that a mode may lack.
CTAButton::Layout CTAButton::FindLayout(engine::SceneObject& button, std::string_view name) {
  Layout layout;
  layout.object = FindComponentUnder<toolkit::Widget>(&button, name);
  engine::SceneObject* object = &layout.object->Owner();
  object->SetActive(true);
  layout.aligner = FindComponentUnder<Hux::AlignUIElements>(object, "Aligner");
  layout.label1 = FindComponentUnder<toolkit::Label>(object, "Label1");
  layout.label2 = FindComponentUnder<toolkit::Label>(object, "Label2");
  layout.strikeThrough = FindComponentUnder<toolkit::Label>(object, "StrikeThroughLabel");
  layout.icon = FindComponentUnder<Hux::UITextureRef>(object, "Icon");
  return layout;
}

void CTAButton::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onClickCb, onPressCb, mode, style, styleColor, label1Text, label2Text, strikeThroughText, iconPath,
                    isModeDirty, isVisible, fadeInAndOut, disableAudio, m_initialized);
}

// ---- Texts

void CTAButton::SetMode(Mode newMode) {
  Initialize();
  // Set even if the mode stays the same, so that the next SetState writes all texts again,
  // including those that something else has changed on the labels.
  isModeDirty = true;
  if (mode == newMode && CurrentLayout().object->IsRendering()) return;
  mode = newMode;
  HideAllModes();
  CurrentLayout().object->SetRendering(true);
}

void CTAButton::HideAllModes() {
  Initialize();
  for (Layout& layout : m_layouts) layout.object->SetRendering(false);
}

void CTAButton::SetState(std::string_view newLabel1, std::string_view newLabel2, std::string_view newIcon,
                         Style newStyle, StyleColor newColor, std::string_view newStrikeThrough) {
  SetStyle(newStyle, newColor);
  // SetStyle colors the labels just when the style or color changes. A new mode brings other
  // labels and other color rules, so it needs its own Colorize.
  const bool isModeNew = std::exchange(isModeDirty, false);
  if (isModeNew) Colorize();
  // Stores a text and tells whether the layout needs it. The stored text belongs to the button and
  // not to a label, so after SetMode even an equal text counts as new: the labels of the chosen
  // layout may still hold something older.
  const auto replaceText = [isModeNew](std::string& oldText, std::string_view newText) {
    if (!isModeNew && oldText == newText) return false;
    oldText = newText;
    return true;
  };
  const bool isLabel1New = replaceText(label1Text, newLabel1);
  const bool isLabel2New = replaceText(label2Text, newLabel2);
  const bool isStrikeThroughNew = replaceText(strikeThroughText, newStrikeThrough);
  const bool isIconNew = replaceText(iconPath, newIcon);
  UpdateLayout(CurrentLayout(), isLabel1New, isLabel2New, isStrikeThroughNew, isIconNew);
}

void CTAButton::UpdateLayout(Layout& layout, bool isLabel1New, bool isLabel2New, bool isStrikeThroughNew,
                             bool isIconNew) {
  if (isLabel1New) layout.label1->SetText(label1Text);
  if (isLabel2New && layout.label2) layout.label2->SetText(label2Text);
  // Without an aligner there is no row to fill. A layout that has one must also have the
  // crossed-out label and the icon, which are used below without a check.
  if (!layout.aligner) return;
  if (isStrikeThroughNew) layout.strikeThrough->SetText(strikeThroughText);
  layout.strikeThrough->Owner().SetActive(!strikeThroughText.empty());
  engine::SceneObject& icon = layout.icon->Owner();
  const bool hasIcon = !iconPath.empty();
  // Read before SetActive changes it. An icon that appears or disappears changes the space for the
  // text, so the row is refitted even if the texts stay the same.
  const bool hadIcon = icon.IsActive();
  icon.SetActive(hasIcon);
  if (isIconNew) layout.icon->SetBaseTexturePath(iconPath);
  if (isLabel1New || isLabel2New || isStrikeThroughNew || hasIcon != hadIcon) FitRow(layout);
}

// Shrinks the text if it is wider than `maxWidth`.
static void FitLabel(toolkit::Label& label, int maxWidth) {
  constexpr int kHeight = 40;
  using enum toolkit::Label::Overflow;
  // Frees the label first, so that the full width of the text is measured and not that of an
  // earlier shrinking. This also lets a text return to its full size once it fits again.
  label.SetOverflow(ResizeFreely);
  if (label.PrintedSize().x <= static_cast<float>(maxWidth)) return;
  label.SetOverflow(ShrinkContent);
  label.SetDimensions(maxWidth, kHeight);
}

// Gives the last label the width that the icon and the crossed-out price leave.
void CTAButton::FitRow(const Layout& layout) const {
  constexpr int kMargin = 12;
  // Example: a button 200 wide leaves 176 between the margins. An icon of 30 with a gap of 5
  // leaves 141, and a crossed-out price of 50.2, rounded up to 51, with its gap leaves 85 for the
  // label.
  int textWidth = Widget->Width() - 2 * kMargin;
  const int gap = static_cast<int>(layout.aligner->defaultOffset);
  if (layout.icon->Owner().IsActive()) textWidth -= layout.icon->Width() + gap;
  if (layout.strikeThrough->Owner().IsActive()) {
    textWidth -= static_cast<int>(std::ceil(layout.strikeThrough->PrintedSize().x)) + gap;
  }
  // The minimum of 1 keeps the width positive when the icon and the price take up all the space.
  FitLabel(layout.label2 ? *layout.label2 : *layout.label1, std::max(textWidth, 1));
  // Comes last, because the positions depend on the width that the label has just received.
  layout.aligner->Reposition();
}

void CTAButton::SetStateForPurchase(std::string_view newLabel1, std::string_view newLabel2, std::string_view newIcon,
                                    bool canBuyThrough, bool enoughCurrency, bool showAsDisabled,
                                    std::string_view newStrikeThrough) {
  Style newStyle = enoughCurrency ? Style::Active : Style::Insufficient;
  // Disabled wins over Insufficient, so a lack of currency no longer turns the price red.
  // canBuyThrough affects nothing but the color scheme.
  if (showAsDisabled) newStyle = Style::Disabled;
  SetState(newLabel1, newLabel2, newIcon, newStyle, canBuyThrough ? StyleColor::Primary : StyleColor::Secondary,
           newStrikeThrough);
}

// ---- Appearance

bool CTAButton::SetStyle(Style newStyle, StyleColor newColor) {
  Initialize();
  if (style == newStyle && styleColor == newColor) return false;
  style = newStyle;
  styleColor = newColor;
  // Undefined is stored without changing the look. The next real style then differs from it and is
  // applied afresh, even if it is the one shown before.
  if (style == Style::Undefined) return false;

  struct Sprites {
    const char* normal;
    const char* hover;
    const char* pressed;
  };
  // Indexed by StyleColor, so the rows must keep the order of that enum.
  constexpr Sprites kSpritesByColor[] = {
      {primaryButtonNormal, "ui_01_primaryButtonHover_01", primaryButtonPressed},
      {secondaryButtonNormal, "ui_01_secondaryButtonHover_01", secondaryButtonPressed},
      {secondary2ButtonNormal, "ui_01_goldButtonHover_01", secondary2ButtonPressed},
      {destructiveButtonNormal, "ui_01_tertiaryButtonHover_01", destructiveButtonPressed}};
  using enum toolkit::Feedback::State;
  const Sprites sprites = style == Style::Disabled ? Sprites{buttonDisabled, buttonDisabled, buttonDisabled}
                                                   : kSpritesByColor[static_cast<int>(styleColor)];
  Button->SetSprite(Normal, sprites.normal);
  Button->SetSprite(Hover, sprites.hover);
  Button->SetSprite(Pressed, sprites.pressed);
  // Shown when the control itself is disabled through SetButtonEnabled, whatever the style is.
  Button->SetSprite(Disabled, buttonDisabled);
  // Both calls read the style and color stored above, so they must follow the assignment.
  RefreshVfx();
  Colorize();
  return true;
}

engine::Color CTAButton::active_labelColor() const {
  return styleColor == StyleColor::Secondary ? StyleGuide::ctatextSecondary() : StyleGuide::ctatext();
}
engine::Color CTAButton::active_iconColor() { return StyleGuide::textureRefSpriteEnabled(); }
engine::Color CTAButton::insufficient_labelColor() { return StyleGuide::redDark(); }
engine::Color CTAButton::insufficient_iconColor() { return engine::Color(1); }
engine::Color CTAButton::disabled_labelColor() { return StyleGuide::textDarkAlpha50(); }
engine::Color CTAButton::disabled_iconColor() { return StyleGuide::textureRefSpriteDisabled(); }

// Colors the texts and the icon by style. If the player cannot pay, the line with the price is red.
void CTAButton::Colorize() {
  engine::Color firstColor = active_labelColor(), secondColor = firstColor;
  if (style == Style::Disabled) firstColor = secondColor = disabled_labelColor();
  if (style == Style::Insufficient) secondColor = insufficient_labelColor();
  // This mode has a single line, so the price is in the first label. OneLine keeps the normal
  // color even when the style is Insufficient.
  if (style == Style::Insufficient && mode == Mode::OneLineWithIcon) firstColor = secondColor;

  const bool isDark = styleColor == StyleColor::Secondary;
  const auto paint = [isDark](toolkit::Label* label, const engine::Color& color) {
    if (!label) return;
    label->SetColor(color);
    label->SetEffectDistance({0, isDark ? -1 : 1});
    label->SetEffectColor(isDark ? engine::Color{0, 0, 0, 0.7f} : engine::Color{});
  };
  const Layout& layout = CurrentLayout();
  paint(layout.label1.Get(), firstColor);
  paint(layout.label2.Get(), secondColor);
  // In the other modes the icon, if there is one, keeps the color it has.
  if (mode != Mode::TwoLinesWithIcon) return;
  layout.icon->SetColor(style == Style::Disabled       ? disabled_iconColor()
                        : style == Style::Insufficient ? insufficient_iconColor()
                                                       : active_iconColor());
}

void CTAButton::ShowVfx(bool on) {
  Initialize();
  HexPattern->SetRendering(on);
  TehlaniNoise->SetRendering(on);
}

void CTAButton::RefreshVfx() {
  Initialize();
  struct Brightness {
    float hex, noise;
  };
  // Indexed by StyleColor, like the sprites in SetStyle. The values dim or brighten the effects
  // but don't switch them on; ShowVfx does that.
  constexpr Brightness kBrightnessByColor[] = {{0.29f, 0.5f}, {0.27f, 0.15f}, {0.25f, 0}, {0.29f, 0.5f}};
  // The style and the control can be disabled separately, and either one dims the effects.
  const bool isOff = style == Style::Disabled || !Button->IsEnabled();
  const Brightness brightness = isOff ? Brightness{0.266f, 0.16f} : kBrightnessByColor[static_cast<int>(styleColor)];
  HexPattern->SetColor({brightness.hex, brightness.hex, brightness.hex, 1});
  TehlaniNoise->SetColor({brightness.noise, brightness.noise, brightness.noise, 1});
}

void CTAButton::SetVisible(bool visible) {
  if (isVisible == visible) return;
  // Changes at once, so clicks and presses stop being reported as soon as hiding begins, even
  // while the button is still fading out.
  isVisible = visible;
  Initialize();
  // Starts from the opposite alpha so that the fade runs its full range. Without fading, the tween
  // below gets a duration of 0.
  if (fadeInAndOut) Widget->SetAlpha(visible ? 0 : 1);
  toolkit::AlphaTween::Begin(Owner(), fadeInAndOut ? StyleGuide::QUICK_FADE_DURATION : 0, visible ? 1 : 0);
}

void CTAButton::EnableNotificationBadge(bool enable) {
  Initialize();
  NotificationBadge->SetRendering(enable);
}

// ---- Size

void CTAButton::SetWidth(int width) {
  // Must come before Widget is read for the height, because the arguments below are evaluated
  // before SetDimensions can initialize anything.
  Initialize();
  SetDimensions(width, Widget->Height());
}

void CTAButton::SetHeight(int height) {
  Initialize();
  Widget->SetHeight(height);
  FitParts();
}

void CTAButton::SetDimensions(int width, int height) {
  Initialize();
  Widget->SetDimensions(width, height);
  FitParts();
  // The label of OneLine gets its width here: a button 300 wide gives it 282. SetHeight can skip
  // this step, as the width stays the same.
  m_layouts[static_cast<std::size_t>(Mode::OneLine)].label1->SetWidth(width - textBuff);
}

// Fits the parts to the size of the button.
void CTAButton::FitParts() {
  const int width = Widget->Width();
  const int height = Widget->Height();
  // The sprite is larger than the button by its shadow: 300 x 80 becomes 308 x 88. Moving it by (2
  // - 6) / 2 = -2 leaves 2 of the extra height above the button and 6 below.
  ButtonSprite->SetDimensions(width + shadowOffsetLeft + shadowOffsetRight,
                              height + shadowOffsetTop + shadowOffsetBottom);
  ButtonSprite->Owner().SetLocalPosition({0, (shadowOffsetTop - shadowOffsetBottom) / 2, 0});
  HexPattern->SetDimensions(width - 6, 34);
  HexPattern->Owner().SetLocalPosition({0, height / 2 - 1, 0});
  TehlaniNoise->SetDimensions(width - 6, height - 4);
  TehlaniNoise->Owner().SetLocalPosition({0, 2, 0});
  UpdateNotifBadgePosition(static_cast<float>(width) / 2, static_cast<float>(height) / 2);
  // Hidden layouts are refitted too, so their rows match the new size as well.
  for (const Layout& layout : m_layouts) {
    if (layout.aligner) FitRow(layout);
  }
}

void CTAButton::UpdateNotifBadgePosition(float width, float height) {
  Initialize();
  NotificationBadge->Owner().SetLocalPosition({width - 1, height - 4, 0});
}

void CTAButton::SetContentScale(float scale) {
  Initialize();
  // A later SetMode doesn't carry the scale over to the layout it shows.
  CurrentLayout().object->Owner().SetLocalScale(engine::Vector3(scale));
}

void CTAButton::SetTwoLineContentScale(float scale) {
  Initialize();
  for (const Mode each : {Mode::TwoLinesWithIcon, Mode::TwoLines}) {
    m_layouts[static_cast<std::size_t>(each)].object->Owner().SetLocalScale(engine::Vector3(scale));
  }
}

// ---- Touches

void CTAButton::SetButtonEnabled(bool enabled) {
  GetButton()->SetEnabled(enabled);
  // Must follow SetEnabled, because RefreshVfx asks the control whether it is enabled.
  RefreshVfx();
}

void CTAButton::OnClick() {
  if (!onClickCb || !isVisible) return;
  // The Disabled style silences the sound but still runs the callback, so that the screen can
  // react to the tap.
  if (!disableAudio && style != Style::Disabled) AudioClick::Play();
  onClickCb();
}

void CTAButton::OnPress(bool isPressed) {
  if (onPressCb && isVisible) onPressCb(isPressed);
}

void CTAButton::TriggerOnPress(bool isPressed) {
  using enum toolkit::Feedback::State;
  toolkit::Button* button = GetButton();
  // Releasing must not make a disabled control look normal. The sprite state changes even while
  // the button is invisible; OnPress then holds back the callback.
  const auto releasedState = button->IsEnabled() ? Normal : Disabled;
  button->SetState(isPressed ? Pressed : releasedState, /*immediate=*/true);
  OnPress(isPressed);
}
