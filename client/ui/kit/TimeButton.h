/*
 * Declares two button components whose labels, sprites and colors come from a template through
 * describe. Code then sets texts, times or prices, and clicks on the time button come back through
 * its callback.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "toolkit/text/Label.h"

// A button with a line of text and a time below it. The template calls OnClick and OnPress.
class TimeButton : public engine::Component {
 public:
  // Both labels are used without a null check, so the template has to assign them before Set or
  // SetDisabled is called.
  engine::Ref<toolkit::Label> TextLabel, TimeLabel;
  Hux::Action<> onClickCallback;
  std::string normalSprite, disabledSprite, pressedSprite;
  engine::Color normalTextColor, disabledTextColor;

  void Set(std::string_view text);
  void Set(std::string_view text, std::int64_t timeInSeconds);
  void SetDisabled(std::string_view text);
  void SetButtonSprites(const std::string& normal, const std::string& pressed);

  void OnClick();
  void OnPressDown() { OnPress(true); }
  void OnPressUp() { OnPress(false); }
  void OnPress(bool isPressed);

  // The callback is not among the fields in describe, so it is handed over here, after the base
  // class has handled its own part.
  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(onClickCallback);
  }

  static void describe(auto& type) {
    Fields<&TimeButton::TextLabel, &TimeButton::TimeLabel, &TimeButton::normalSprite, &TimeButton::disabledSprite,
           &TimeButton::pressedSprite, &TimeButton::normalTextColor, &TimeButton::disabledTextColor>(type);
    // These strings are the names by which the template reaches the methods; they have to stay the
    // same if a method is renamed.
    type.method("OnClick", &TimeButton::OnClick);
    type.method("OnPress", &TimeButton::OnPress);
  }

 private:
  void Show(std::string_view text, const engine::Color& color, std::string_view time);
};

// A button for finishing something, with a label and an optional price.
class RushCompleteFinishButton : public engine::Component {
 public:
  engine::Ref<toolkit::Label> MainLabel, RushAmountLabel;
  engine::Ref<engine::SceneObject> RushNode;

  // Clears the label and sets the price to 0, which also hides the price node.
  void Initialize();
  void SetMainLabel(std::string_view message) { MainLabel->SetText(message); }
  void SetRushAmount(int rushAmount);
  // Leaves the amount as it is. The next SetRushAmount decides the visibility anew and overrides
  // this call.
  void ShowRushNode(bool bVisible) { RushNode->SetActive(bVisible); }

  static void describe(auto& type) {
    Fields<&RushCompleteFinishButton::MainLabel, &RushCompleteFinishButton::RushAmountLabel,
           &RushCompleteFinishButton::RushNode>(type);
  }
};
