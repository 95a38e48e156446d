/*
 * Fills the labels and sprites of two buttons and passes clicks on. Both Set overloads and
 * SetDisabled choose the sprites first and then write text, color and time together through Show,
 * so nothing remains from the previous look.
 */
#include "client/ui/kit/TimeButton.h"

#include "client/kernel/WylLogger.h"
#include "client/session/TimeUtils.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/controls/Button.h"

REGISTER_CLASS(TimeButton, engine::Component);
REGISTER_CLASS(RushCompleteFinishButton, engine::Component);

// ---- TimeButton

void TimeButton::Show(std::string_view text, const engine::Color& color, std::string_view time) {
  TextLabel->SetColor(color);
  TextLabel->SetText(text);
  TimeLabel->SetColor(color);
  TimeLabel->SetText(time);
}

void TimeButton::Set(std::string_view text) {
  SetButtonSprites(normalSprite, pressedSprite);
  // The empty time clears whatever an earlier call with seconds has left in the second label.
  Show(text, normalTextColor, {});
}

void TimeButton::Set(std::string_view text, std::int64_t timeInSeconds) {
  SetButtonSprites(normalSprite, pressedSprite);
  Show(text, normalTextColor, TimeUtils::GameFormatSeconds(timeInSeconds));
}

void TimeButton::SetDisabled(std::string_view text) {
  // Changes the look alone: the enabled state of the button is not touched here.
  SetButtonSprites(disabledSprite, disabledSprite);
  Show(text, disabledTextColor, {});
}

void TimeButton::SetButtonSprites(const std::string& normal, const std::string& pressed) {
  using enum toolkit::Feedback::State;
  auto* button = Owner().Get<toolkit::Button>();
  button->SetSprite(Normal, normal);
  // Hovering has no sprite of its own and looks like the normal state.
  button->SetSprite(Hover, normal);
  button->SetSprite(Pressed, pressed);
}

void TimeButton::OnClick() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<TimeButton>();
  log.Info("OnClick");
  engine::NotifyAll("TimeButton.onClickCallback", onClickCallback);
}

void TimeButton::OnPress(bool isPressed) {
  using enum toolkit::Feedback::State;
  auto* button = Owner().Get<toolkit::Button>();
  // On release, the button returns to Normal or Disabled depending on whether it is enabled at
  // that moment, so it may have been disabled during the press.
  button->SetState(isPressed ? Pressed : button->IsEnabled() ? Normal : Disabled, /*immediate=*/true);
}

// ---- RushCompleteFinishButton

void RushCompleteFinishButton::Initialize() {
  SetMainLabel({});
  SetRushAmount(0);
}

void RushCompleteFinishButton::SetRushAmount(int rushAmount) {
  RushAmountLabel->SetText(std::to_string(rushAmount));
  // A price of 0 hides the whole price node; other amounts show it.
  ShowRushNode(rushAmount != 0);
}
