/*
 * Holds a value that is on or off and shows it by activating one of two objects. Clicks and code
 * go through SetValue, which switches off the others in the nearest group above, then changes this
 * toggle, then tells the group. Listeners run between these steps and may destroy toggles or the
 * group, so references are checked again.
 */
#include "toolkit/controls/Toggle.h"

#include <utility>

#include "engine/core/NotifyAll.h"
#include "toolkit/controls/ToggleGroup.h"

namespace toolkit {

REGISTER_CLASS(Toggle, ButtonColor);

static Ref<Toggle> current;

Toggle* Toggle::Current() { return current.Get(); }

ToggleGroup* Toggle::Group() const { return Owner().GetInParents<ToggleGroup>(); }

void Toggle::OnCreate() {
  ButtonColor::OnCreate();
  ShowValue();
}

Color Toggle::DefaultColor(State state, const Color& ownColor) const {
  const float alpha = state == State::Pressed ? 0.7f : state == State::Disabled ? 0.4f : 1;
  return {ownColor.r, ownColor.g, ownColor.b, ownColor.a * alpha};
}

void Toggle::Remember(engine::InitialState& initialState) {
  ButtonColor::Remember(initialState);
  initialState.Keep(onChange);
  initialState.Add([this, value = value_] {
    // Off first, so that Index() finds another toggle and not this one. No listeners are called.
    value_ = false;
    const ToggleGroup* group = value ? Group() : nullptr;
    value_ = value && (!group || group->Index() < 0);  // another toggle of its current group may be on by now
    ShowValue();
  });
}

void Toggle::ShowValue() {
  if (!IsReady()) return;
  if (on) on->SetActive(value_);
  if (off) off->SetActive(!value_);
}

void Toggle::OnClick() {
  if (!IsEnabled()) return;
  const ToggleGroup* group = Group();
  // In a group, a click on the toggle that is on does nothing unless canBeNone is set.
  if (!value_ || !group || group->canBeNone) SetValue(!value_);
}

void Toggle::SetValue(bool value) {
  if (value == value_) return;
  const Ref<ToggleGroup> group = Group();
  if (group && value) group->SwitchOffOthers(*this);
  if (!IsAlive()) return;  // a listener of another toggle has destroyed this one
  // Switch returns false if a listener has already given this toggle the value; the group is then
  // not told again.
  if (Switch(value) && group)
    engine::NotifyAll([&] { return "ToggleGroup.onChange of " + group->ObjectName(); }, group->onChange);
}

bool Toggle::Switch(bool value) {
  if (value == value_) return false;
  value_ = value;
  ShowValue();
  if (!onChange) return true;
  // Listeners may change further toggles, so the previous one is put back afterwards.
  const Ref<Toggle> before = std::exchange(current, this);
  engine::NotifyAll([this] { return "Toggle.onChange of " + ObjectName(); }, onChange);
  current = before;
  return true;
}

}  // namespace toolkit
