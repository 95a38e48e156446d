/*
 * Treats the toggles below an object as one choice. The group stores no index: it searches the
 * tree at each call, so added, moved or destroyed toggles need no bookkeeping.
 */
#include "toolkit/controls/ToggleGroup.h"

#include "engine/core/Find.h"

namespace toolkit {

REGISTER_CLASS(ToggleGroup, Component);

std::vector<Toggle*> ToggleGroup::Toggles() const {
  std::vector<Toggle*> toggles;
  Owner().GetAllInChildren(toggles, engine::Inactive::Included);
  // Leaves out toggles that have a nearer group of their own.
  std::erase_if(toggles, [this](const Toggle* toggle) { return toggle->Group() != this; });
  return toggles;
}

int ToggleGroup::Index() const { return engine::IndexOf(Toggles(), /*value=*/true, &Toggle::Value); }

void ToggleGroup::SetIndex(int index) {
  const auto toggles = Toggles();
  if (index >= 0 && index < static_cast<int>(toggles.size())) return toggles[index]->SetValue(true);
  // An index out of range, such as -1, switches all off, whatever canBeNone says.
  if (const int on = Index(); on >= 0) toggles[on]->SetValue(false);
}

void ToggleGroup::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onChange);
}

void ToggleGroup::SwitchOffOthers(const Toggle& toggleThatIsOn) {
  std::vector<Ref<Toggle>> others;  // listeners may destroy some of them
  for (Toggle* toggle : Toggles()) {
    if (toggle != &toggleThatIsOn) others.emplace_back(toggle);
  }
  for (const Ref<Toggle>& other : others) {
    // Switch, unlike SetValue, does not tell the group, which thus hears of one change, not two.
    if (other) other->Switch(false);
  }
}

}  // namespace toolkit
