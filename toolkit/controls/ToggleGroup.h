#pragma once

#include <vector>

#include "toolkit/controls/Toggle.h"

namespace toolkit {

// Lets at most one of the toggles below its object be on.
class ToggleGroup : public Component {
 public:
  bool canBeNone = false;  // a click on the toggle that is on switches it off
  Action<> onChange;       // called when another toggle is on, or none

  std::vector<Toggle*> Toggles() const;  // in the order of the tree
  int Index() const;                     // of the toggle that is on; -1: none
  void SetIndex(int index);

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) { Fields<&ToggleGroup::canBeNone>(type); }

 private:
  friend class Toggle;
  void SwitchOffOthers(const Toggle& toggleThatIsOn);
};

}  // namespace toolkit
