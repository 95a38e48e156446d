#include "client/kernel/StateMachine.h"

#include <fmt/format.h>

#include <stdexcept>

namespace WylStateMachine {

void StateMachine::AddState(std::string label, std::shared_ptr<State> state, std::string success, std::string failure) {
  if (Find(label)) throw std::runtime_error("Error, duplicate state label found - " + label);
  if (m_states.empty()) m_initialState = label;
  state->stateMachine = this;
  m_states.push_back({std::move(label), std::move(state), std::move(success), std::move(failure)});
}

void StateMachine::Idle() {
  if (const StateInfo* info = Find(m_currentLabel)) std::shared_ptr(info->m_state)->OnExit();
  m_currentLabel.clear();
}

void StateMachine::Dispose() {
  const std::vector<StateInfo> states = std::move(m_states);
  m_states.clear();
  for (const StateInfo& info : states) info.m_state->Dispose();
}

std::string StateMachine::GetStateString() const {
  const StateInfo* info = Find(m_currentLabel);
  return m_currentLabel + "/" + (info ? info->m_state->GetStateString() : "");
}

const StateMachine::StateInfo* StateMachine::Find(std::string_view label) const {
  for (const StateInfo& info : m_states) {
    if (info.label == label) return &info;
  }
  return nullptr;
}

StateMachine::Result StateMachine::InternalUpdate(std::string label, Result result, float dt) {
  // A state may change or dispose of the machine during its own call, so each one is kept alive until its call returns.
  do {
    if (result == Result::Exit_Success) return Result::Success;
    if (result == Result::Exit_Failure) return Result::Failure;

    const StateInfo* current = Find(m_currentLabel);
    if (result == Result::Continue) {
      if (!current) return Result::Continue;
      result = std::shared_ptr(current->m_state)->Update(dt);
      if (result == Result::Set) label = m_currentLabel;  // the state asks to be entered again
      continue;
    }

    const bool isGiven = result == Result::Set;
    if (!isGiven) label.clear();
    if (current) {
      const StateInfo previous = *current;
      previous.m_state->OnForcedExit();
      if (!isGiven) label = GetNextLabel(result, previous);
    }
    if (label.empty()) {
      throw std::runtime_error(isGiven ? fmt::format("Error, unknown next label being set ({})", label)
                                       : "Error, unknown next label from current label " + m_currentLabel);
    }
    const StateInfo* next = Find(label);
    if (!next) {
      throw std::runtime_error(fmt::format("Error, unknown label \"{}\" (current sm = {})", label, GetStateString()));
    }
    m_currentLabel = label;
    result = std::shared_ptr(next->m_state)->OnEnter();
  } while (result != Result::Continue);
  return result;
}

std::string StateMachine::GetNextLabel(Result result, const StateInfo& info) const {
  std::string label = info.m_state->GetNextLabel(result);
  if (!label.empty()) return label;
  return result == Result::Success ? info.m_success : info.m_failure;
}

SuperState::Result SuperState::OnEnter() {
  return m_childMachine ? std::shared_ptr(m_childMachine)->Initialize() : Result::Continue;
}

SuperState::Result SuperState::Update(float dt) {
  return m_childMachine ? std::shared_ptr(m_childMachine)->Update(dt) : Result::Continue;
}

void SuperState::OnExit() {
  if (m_childMachine) m_childMachine->Idle();
}

void SuperState::Dispose() {
  if (const auto machine = std::move(m_childMachine)) machine->Dispose();
}

}  // namespace WylStateMachine
