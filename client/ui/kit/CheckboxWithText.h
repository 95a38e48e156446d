#pragma once

#include <string_view>

#include "client/core/runtime/Action.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A message with a checkbox. The template calls OnToggle when the box is clicked.
class CheckboxWithText : public engine::Component {
 public:
  engine::Ref<toolkit::Label> Message;
  engine::Ref<toolkit::Sprite> CheckSprite;
  engine::Ref<engine::SceneObject> CheckBox;
  Hux::Action<bool> onToggle;

  // If `scrollView` is given, drags on the text scroll it.
  void Init(std::string_view text, bool showCheckbox = true, toolkit::ScrollView* scrollView = nullptr);
  void SetText(std::string_view text) { Message->SetText(text); }
  void SetState(bool setEnabled) { CheckSprite->SetRendering(setEnabled); }
  void HideCheckbox();
  bool IsChecked() const { return CheckSprite->IsRendering(); }
  void OnToggle();

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(onToggle);
  }

  static void describe(auto& type) {
    Fields<&CheckboxWithText::Message, &CheckboxWithText::CheckSprite, &CheckboxWithText::CheckBox>(type);
    type.method("OnToggle", &CheckboxWithText::OnToggle);
  }

 protected:
  void OnCreate() override { SetState(false); }
};
