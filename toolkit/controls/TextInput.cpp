/*
 * Edits one line of text through a keyboard object that exists just while the field has the focus,
 * and that holds the text, caret and selection in that time. Touches move the keyboard's caret;
 * OnUpdate then copies its text into value_ and tells the listeners. Show fits the text to the
 * label through view_, and ShowCaret lays the caret and selection over it, so view_ must be up to
 * date before either is placed. focusedInput is shared by all fields and lets a new one take the
 * focus from the last.
 */
#include "toolkit/controls/TextInput.h"

#include <algorithm>
#include <cmath>

#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

namespace toolkit {

REGISTER_CLASS(TextInput, Component);

namespace {

constexpr float kDoubleTapSeconds = 0.4f, kBlinkPeriodSeconds = 1;
constexpr float kCaretWidth = 2;
constexpr float kPlaceholderAlpha = 0.5f;
const Color kSelectionColor(0.39f, 0.76f, 0.85f, 0.4f);

Ref<TextInput> focusedInput;

// Looks up texts that begin with "ID_", if a hook is set; others pass unchanged.
std::string Localized(const std::string& text) {
  return text.starts_with("ID_") && textHooks.localize ? textHooks.localize(text) : text;
}

}  // namespace

void TextInput::OnCreate() {
  if (!label) return;
  // The label's own text is used just if neither a default text nor a value was set before.
  if (defaultText_.empty() && value_.empty()) SetDefaultText(label->Text());
  label->mEnableLocalization = false;  // what players write is shown as it is
  label->SetSupportsEncoding(false);
  label->SetOverflow(Label::Overflow::ClampContent);
  label->SetMaxLineCount(1);
  // Must be read before the first Show, which may change the label's alignment to suit the text.
  beginsAtEdge_ = label->TextAlignment().x == 0;
  label->onDimensionsChanged += Action<>(this, &TextInput::Show);
  // Show does nothing until the label has started.
  label->Start();
  Show();
}

void TextInput::OnDisable() { SetFocus(false); }

void TextInput::SetDefaultText(const std::string& text) {
  defaultText_ = Localized(text);
  Show();
}

void TextInput::SetValue(const std::string& value) {
  value_ = value;
  // Otherwise the next ReadKeyboard would find the old text in the keyboard and take it for a
  // change by the player.
  if (keyboard_) keyboard_->SetText(value);
  Show();
}

void TextInput::SetPassword(bool on) {
  isPassword_ = on;
  Show();
}

void TextInput::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onChange, onSubmit, validator, openKeyboard, isPassword_, defaultText_);
  initialState.Add([this, value = value_] {
    // The focus goes first, so that the restored value is not written into an open keyboard.
    SetFocus(false);
    SetValue(value);
  });
}

// ---- The keyboard

TextInput* TextInput::Focused() { return focusedInput.Get(); }

void TextInput::SetFocus(bool on) {
  if (on == HasFocus()) return;
  auto* sprite = focused.empty() ? nullptr : Owner().Get<Sprite>();
  if (on) {
    // Must come before focusedInput is set, because the other field clears it when it loses the
    // focus.
    if (TextInput* other = Focused()) other->SetFocus(false);
    keyboard_ = openKeyboard ? openKeyboard()
                             : engine::OnScreenKeyboard::Open(
                                   value_, {.layout = layout, .isSecret = isPassword_, .placeholder = defaultText_});
    if (!keyboard_) return;
    focusedInput = this;
    // A negative limit counts as 0, which is no limit.
    keyboard_->characterLimit = static_cast<std::size_t>(std::max(characterLimit, 0));
    keyboard_->validator = validator;
    keyboard_->SelectAll();  // typing replaces the text, unless a touch has moved the caret
    if (sprite) usualSprite_ = sprite->SpriteName();
  } else {
    keyboard_->Close();
    keyboard_.reset();
    focusedInput = nullptr;
  }
  if (sprite) sprite->SetSpriteName(on ? focused : usualSprite_);
  Show();
}

void TextInput::OnUpdate() {
  if (!keyboard_) return;
  const bool touchesElsewhere = engine::input::WentDown(engine::Key::Mouse0) && CurrentTouch()->pressed != &Owner();
  // Read before ReadKeyboard, whose listeners may take the focus away and so reset keyboard_. That
  // is also why keyboard_ is checked again below.
  const auto status = keyboard_->GetStatus();
  ReadKeyboard();
  if (keyboard_ && (touchesElsewhere || status != engine::OnScreenKeyboard::Status::Visible)) SetFocus(false);
  if (status != engine::OnScreenKeyboard::Status::Done) return;
  // Comes after the last text is read and the focus is gone, so listeners see the final value and
  // can give the focus to a field again.
  engine::NotifyAll([this] { return "TextInput.onSubmit of " + ObjectName(); }, onSubmit);
}

void TextInput::ReadKeyboard() {
  const bool isChanged = keyboard_->Text() != value_;
  if (isChanged) value_ = keyboard_->Text();
  // Measuring and fitting the text again is needed just when the text or caret has changed.
  // ShowCaret updates lastCaret_.
  if (isChanged || keyboard_->Caret() != lastCaret_) {
    Show();
  } else {
    ShowCaret();  // it blinks
  }
  if (isChanged) engine::NotifyAll([this] { return "TextInput.onChange of " + ObjectName(); }, onChange);
}

// ---- Touches

void TextInput::OnPress(bool isDown) {
  if (!isDown || !IsEnabled() || !label) return;
  SetFocus(true);
  if (!keyboard_) return;
  CurrentTouch()->dragDistance = 0;
  const auto now = engine::time::Real();
  // lastPressTime_ starts at -1, so even a press at time 0 is 1 second after it and not a double
  // tap.
  const bool isDoubleTap = now - lastPressTime_ < kDoubleTapSeconds;
  lastPressTime_ = now;
  // view_ counts from the left end of the visible text, so the text's start is subtracted from the
  // finger's position.
  keyboard_->SetCaret(view_.ByteIndexAt(CurrentTouch()->PositionIn(label->Owner()).x - TextStart()));
  if (isDoubleTap) keyboard_->SelectAll();
  Show();
}

void TextInput::OnDrag() {
  if (!keyboard_) return;
  keyboard_->SetCaret(view_.ByteIndexAt(CurrentTouch()->PositionIn(label->Owner()).x - TextStart()),
                      /*selecting=*/true);
  Show();
}

// ---- Rendering

void TextInput::Show() {
  if (!label || !label->HasStarted()) return;
  TextMeasurer measurer;
  // The measurer takes over the label's settings, so that widths match what the label draws.
  label->LoadSettings(measurer);
  const auto measure = [&measurer](std::string_view text) { return measurer.PrintedSize(text).x; };
  const auto availableWidth = static_cast<float>(label->Width());
  // Without the focus the caret counts as 0, which brings a long text back to its beginning.
  view_.Update(value_, isPassword_, keyboard_ ? keyboard_->Caret() : 0, availableWidth, measure);
  label->SetText(value_.empty() ? defaultText_ : view_.VisibleText());
  label->SetAlpha(value_.empty() ? kPlaceholderAlpha : 1);
  if (beginsAtEdge_) {
    label->SetAlignment(engine::IsRightToLeftText(label->Text()) ? Label::Alignment::Right : Label::Alignment::Left);
  }
  ShowCaret();
}

float TextInput::TextStart() const {
  const Vector4 sides = label->Sides();
  // For sides at -100 and 100 and a text 80 wide, this gives -100 when aligned left, -40 when
  // centred and 20 when aligned right.
  return glm::mix(sides.x, sides.z - view_.Width(), label->TextAlignment().x);
}

void TextInput::ShowCaret() {
  if (caret_) caret_->SetRendering(false);
  if (selection_) selection_->SetRendering(false);
  if (!keyboard_ || !label) return;
  const std::size_t caret = keyboard_->Caret();
  // A caret that moves starts a new blink period, so it is lit for the next half second and stays
  // visible during typing.
  if (engine::SetIfChanged(lastCaret_, caret)) lastCaretMoveTime_ = engine::time::Real();
  const float caretX = view_.DistanceOf(caret);
  // In text that reads from right to left, the selection's end can be left of its start. The
  // braces make minmax return copies; with two plain temporaries it would return dangling
  // references.
  const auto [left, right] =
      std::minmax({view_.DistanceOf(keyboard_->SelectionStart()), view_.DistanceOf(keyboard_->SelectionEnd())});
  if (left < right) ShowMark(selection_, "Selection", left, right, kSelectionColor);
  const bool isLit =
      std::fmod(engine::time::Real() - lastCaretMoveTime_, kBlinkPeriodSeconds) < kBlinkPeriodSeconds / 2;
  const Color& color = label->GetColor();
  // Alpha is 1 here because the label is half transparent while it shows the default text.
  if (isLit)
    ShowMark(caret_, "Caret", caretX - kCaretWidth / 2, caretX + kCaretWidth / 2, {color.r, color.g, color.b, 1});
}

void TextInput::ShowMark(Ref<Widget>& mark, const char* name, float from, float to, Color color) {
  // Created at first use, then kept and just hidden or shown.
  if (!mark) {
    SceneObject* object = SceneObject::Create(name, &Owner());
    object->SetLayer(Owner().Layer());
    auto* sprite = object->Add<Sprite>();
    sprite->SetSpriteName("ui_white");
    mark = sprite;
  }
  const Vector4 sides = label->Sides();
  const float height = static_cast<float>(label->FontSize()) * 1.25f;
  const float start = TextStart();
  // Aligns the mark with the text's line: for sides at -20 and 20 and a height of 30, a pivot of
  // 0.5 gives 0, and 1 gives 5.
  const float centerY = glm::mix(sides.y + height / 2, sides.w - height / 2, label->PivotOffset().y);
  mark->SetRendering(true);
  mark->SetColor(color);
  mark->SetDimensions(static_cast<int>(std::lrint(to - from)), static_cast<int>(height));
  // Goes through world space, since the mark is a child of this object and the position is in the
  // label's space.
  mark->Owner().SetPosition(label->Owner().ToWorld({start + (from + to) / 2, centerY, 0}));
}

}  // namespace toolkit
