/*
 * Runs the nodes of a tour tree: a tick begins a node's run if none is going on, updates it, and
 * ends the run unless it is still Running. Composites pass the tick on to their current child.
 */
#include "client/progression/tours/BTBehavior.h"

using Status = BTBehavior::Status;

Status BTBehavior::Tick() {
  if (m_status != Status::Running) Initialize();
  m_status = Update();
  if (m_status != Status::Running) Terminate(m_status);
  return m_status;
}

void BTComposite::Initialize() {
  if (m_children.empty()) return;
  m_currentChildIndex = 0;
  m_currentChild = m_children.front().get();
}

Status BTComposite::TickWhile(Status continueStatus) {
  while (m_currentChild) {
    const Status status = m_currentChild->Tick();
    if (status != continueStatus) return status;
    // A child that is done hands over to the next within the same tick.
    if (++m_currentChildIndex == static_cast<std::int32_t>(m_children.size())) return continueStatus;
    m_currentChild = m_children[m_currentChildIndex].get();
  }
  return Status::Invalid;
}

Status BT_Not::Update() {
  const Status status = m_children.front()->Update();
  if (status == Status::Failure) return Status::Success;
  return status == Status::Success ? Status::Failure : status;
}
