#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

// A button that cycles through states, such as the sort orders of a list, and shows the current one.
class MultiStateButton : public engine::Component {
 public:
  engine::Ref<toolkit::Label> ButtonLabel;

  void AddState(int stateValue, const std::string& stateLabel);  // a known value gets a new label
  void setState(int stateValue);                                 // an index, in the order of AddState, not a value
  void AdvanceState();
  int CurrentStateValue() const;  // -1: none

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(m_currentIndex, m_states);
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
