#pragma once

#include "engine/core/Callback.h"
#include "toolkit/controls/ButtonColor.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

class ToggleGroup;

// A checkbox, or a radio button in a ToggleGroup, where switching one on switches off the others. It and its content
// are paler while it is pressed or disabled.
class Toggle : public ButtonColor, public TouchGuard {
 public:
  Ref<SceneObject> on;       // shown while it is on
  Ref<SceneObject> off;      // shown while it is off
  Action<> onChange;         // called after a change by a click or by code
  static Toggle* Current();  // the toggle whose listeners are being called; null otherwise

  bool Value() const { return value_; }
  void SetValue(bool value);

  void OnClick();  // acts like a click by the player
  bool TakesTouches() const override { return IsEnabled(); }

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&Toggle::on, &Toggle::off>(type);
    type.prop("value", &Toggle::Value, &Toggle::SetValue).main();
    type.method("OnClick", &Toggle::OnClick);
  }

 protected:
  void OnCreate() override;
  Color DefaultColor(State state, const Color& ownColor) const override;

 private:
  friend class ToggleGroup;
  ToggleGroup* Group() const;
  bool Switch(bool value);  // does not change the other toggles of its group
  void ShowValue();

  bool value_ = false;
};

}  // namespace toolkit
