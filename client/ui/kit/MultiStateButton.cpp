/*
 * Holds pairs of value and label and an index into them, and writes the current label to the
 * button after each change.
 */
#include "client/ui/kit/MultiStateButton.h"

#include "engine/core/Find.h"

REGISTER_CLASS(MultiStateButton, engine::Component);

void MultiStateButton::AddState(int stateValue, const std::string& stateLabel) {
  if (auto* state = engine::Find(m_states, stateValue, &std::pair<int, std::string>::first)) {
    state->second = stateLabel;
  } else {
    m_states.emplace_back(stateValue, stateLabel);
    // The first state becomes current without a call to setState.
    if (m_states.size() == 1) m_currentIndex = 0;
  }
  RefreshLabel();
}

void MultiStateButton::setState(int stateValue) {
  // Not checked here: an index out of range keeps the old label, and CurrentStateValue returns -1.
  m_currentIndex = stateValue;
  RefreshLabel();
}

void MultiStateButton::AdvanceState() {
  if (m_states.empty()) return;
  // Wraps around: with three states, index 2 is followed by 0.
  m_currentIndex = (m_currentIndex + 1) % static_cast<int>(m_states.size());
  RefreshLabel();
}

int MultiStateButton::CurrentStateValue() const { return HasCurrent() ? m_states[m_currentIndex].first : -1; }

void MultiStateButton::RefreshLabel() {
  if (HasCurrent()) ButtonLabel->SetText(m_states[m_currentIndex].second);
}
