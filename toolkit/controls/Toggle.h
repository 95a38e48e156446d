#pragma once

#include "engine/core/Callback.h"
#include "toolkit/controls/ButtonColor.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

class ToggleGroup;

// On or off: a click changes it. In a ToggleGroup, another one goes off for it. It is paler while it is pressed or switched
// off, with all that is in it.
class Toggle : public ButtonColor, public TouchGuard {
 public:
  Ref<SceneObject> on, off;  // seen while it is on, and while it is off
  Action<> onChange;         // by a click or by code
  static Toggle* Current();  // the one whose change is being told; null else

  bool Value() const { return value_; }
  void SetValue(bool value);

  void OnClick();  // as if the player had clicked
  bool TakesTouches() const override { return IsEnabled(); }

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&Toggle::on, &Toggle::off>(type);
    type.prop("value", &Toggle::Value, &Toggle::SetValue).main();
    type.method("OnClick", &Toggle::OnClick);
  }

 protected:
  void OnCreate() override;
  Color UsualColor(State state, const Color& own) const override;

 private:
  friend class ToggleGroup;
  ToggleGroup* Group() const;
  bool Switch(bool value);  // without a thought for its group
  void ShowValue();

  bool value_ = false;
};

}  // namespace toolkit
