#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

// A button that goes through its states, such as ways to sort a list, and says which one it is in.
class MultiStateButton : public engine::Component {
 public:
  engine::Ref<toolkit::Label> ButtonLabel;

  void AddState(int stateValue, const std::string& stateLabel);  // another label for a state that it has
  void setState(int stateValue);                                 // the place of the state, from 0 on in the order added
  void AdvanceState();
  int CurrentStateValue() const;                                 // -1: none

  void Remember(engine::MadeState& made) override {
    Component::Remember(made);
    made.Keep(m_currentIndex, m_states);
  }

  static void describe(auto& type) {
    Fields<&MultiStateButton::ButtonLabel>(type);
    type.method("AdvanceState", &MultiStateButton::AdvanceState);
  }

 protected:
  void OnCreate() override { ButtonLabel->SetText({}); }

 private:
  bool HasCurrent() const { return m_currentIndex >= 0 && m_currentIndex < static_cast<int>(m_states.size()); }
  void RefreshLabel();

  int m_currentIndex = -1;
  std::vector<std::pair<int, std::string>> m_states;  // values and labels
};
