#pragma once

#include <vector>

#include "toolkit/controls/Toggle.h"

namespace toolkit {

// Of the toggles below its object one is on.
class ToggleGroup : public Component {
 public:
  bool canBeNone = false;  // a click on the one that is on switches it off
  Action<> onChange;       // another one is on

  std::vector<Toggle*> Toggles() const;  // in the order of the tree
  int Index() const;                     // of the one that is on; -1: none
  void SetIndex(int index);

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) { Fields<&ToggleGroup::canBeNone>(type); }

 private:
  friend class Toggle;
  void SwitchOff(const Toggle& forAnother);
};

}  // namespace toolkit
