/*
 * Builds a menu from a list of options, sizes the background to fit and places an arrow at one
 * side. Buttons move between a visible list and a pool: refilling the menu parks all visible
 * buttons, then takes them back one by one and creates new ones only when the pool is empty. A tap
 * runs the callback stored in the button.
 */
#include "client/ui/kit/GenericContextMenu.h"

#include "client/core/runtime/Util.h"
#include "client/kernel/WylLogger.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/StyleGuide.h"

REGISTER_CLASS(GenericContextMenu, engine::Component);
REGISTER_CLASS(GenericContextMenuButton, engine::Component);

using Keep = engine::SceneObject::Keep;

void GenericContextMenu::Initialize(const std::vector<ButtonData>& options, int width, int buff) {
  // Parks the old buttons first, so that AddButton can reuse them in the loop below.
  RemoveAllButtons();
  for (const auto& [label, callback, style] : options) {
    GenericContextMenuButton& button = AddButton();
    button.Initialize(label, style, callback);
    button.SetWidth(width);
  }
  // The height assumes one option per row. Three options with a cell height of 80, a width of 300
  // and a buff of 10 give a height of 240 and a background of 320 by 260.
  const int height = static_cast<int>(options.size()) * static_cast<int>(ButtonGrid->cellHeight);
  Background->SetDimensions(width + 2 * buff, height + 2 * buff);
  InputBlocker->SetDimensions(width + 2 * buff, height + 2 * buff);
  ButtonGrid->Reposition();
  // Undoes an earlier DisableInput, so a refilled menu takes taps again.
  EnableInput();
}

// The result refers to the component itself and not to an element of m_buttons, so it stays valid
// when the vector grows. The caller has to initialize the button, because a pooled one has neither
// text nor callback.
GenericContextMenuButton& GenericContextMenu::AddButton() {
  engine::SceneObject& grid = ButtonGrid->Owner();
  if (m_buttonsPool.empty()) {
    m_buttons.emplace_back(Hux::Util::AddChild(&grid, ButtonPrefab)->Get<GenericContextMenuButton>());
  } else {
    m_buttons.push_back(m_buttonsPool.front());
    m_buttonsPool.erase(m_buttonsPool.begin());
    m_buttons.back()->Owner().SetParent(&grid, Keep::Local);
  }
  return *m_buttons.back();
}

void GenericContextMenu::RemoveAllButtons() {
  for (const auto& button : m_buttons) {
    button->Deactivate();
    button->Owner().SetParent(DisabledButtons.Get(), Keep::Local);
    m_buttonsPool.push_back(button);
  }
  m_buttons.clear();
}

void GenericContextMenu::SetPointer(Direction direction) {
  // Reads the size of the background, so this has to come after Initialize. The height of the
  // pointer counts at the left and right too, because it is turned by 90 degrees there. A
  // background of 320 by 260 and a pointer 20 high give 170 for right and 140 for up.
  const int halfPointer = Pointer->Height() / 2;
  const int right = Background->Width() / 2 + halfPointer;
  const int up = Background->Height() / 2 + halfPointer;
  const auto placePointer = [this](int x, int y, float degrees) {
    Pointer->Owner().SetLocalPosition({x, y, 0});
    Pointer->Owner().SetLocalRotation(engine::AngleAxis(degrees, {0, 0, 1}));
  };
  Pointer->Owner().SetActive(true);
  // The angles suit a picture that points down: it is unturned below the menu and turned by 180
  // degrees above it.
  switch (direction) {
    case Direction::Left: return placePointer(-right, 0, -90);
    case Direction::Up: return placePointer(0, up, 180);
    case Direction::Right: return placePointer(right, 0, 90);
    case Direction::Down: return placePointer(0, -up, 0);
    case Direction::None: return Pointer->Owner().SetActive(false);
  }
}

// ---- Buttons

void GenericContextMenuButton::Initialize(std::string_view label, GenericContextMenu::ButtonStyle style,
                                          const Hux::Action<>& callback) {
  using enum toolkit::Feedback::State;
  Label->SetText(label);
  Callback = callback;
  const auto setSprites = [this](const char* normal, const char* pressed, const engine::Color& text) {
    Button->SetSprite(Normal, normal);
    Button->SetSprite(Hover, normal);
    Button->SetSprite(Pressed, pressed);
    Label->SetColor(text);
  };
  switch (style) {
    case GenericContextMenu::ButtonStyle::Primary:
      return setSprites(CTAButton::primaryButtonNormal, CTAButton::primaryButtonPressed, StyleGuide::ctatext());
    case GenericContextMenu::ButtonStyle::Secondary:
      return setSprites(CTAButton::secondaryButtonNormal, CTAButton::secondaryButtonPressed,
                        StyleGuide::ctatextSecondary());
    case GenericContextMenu::ButtonStyle::Disabled:
      // Changes only the look. OnClick does not ask for the style, so an option that should do
      // nothing needs an empty callback.
      return setSprites(CTAButton::buttonDisabled, CTAButton::buttonDisabled, StyleGuide::textLightAlpha70());
  }
}

void GenericContextMenuButton::Deactivate() {
  Callback = {};
  Label->SetText({});
}

void GenericContextMenuButton::OnClick() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<GenericContextMenuButton>();
  log.Info("clicking this: {}", ObjectName());
  const Hux::Action<> callback = Callback;  // a copy, because the callback may refill the menu and so replace itself
  if (!callback) return;
  log.Info("callback not null, invoking callback.");
  callback();
}
