#include "client/session/NetworkStateManager.h"

#include <algorithm>

#include "engine/core/TellAll.h"

void NetworkStateManager::SetState(Category category, IssueState state, std::optional<IssueProps> props) {
  Status& status = m_states[static_cast<std::size_t>(category)];
  const IssueState before = std::exchange(status.State, state);
  status.IssueProps = std::move(props);
  if (state != before) engine::TellAll("a listener to the network's state", OnChanged);
}

bool NetworkStateManager::HasCategoriesWithIssueState(std::span<const Category> categories,
                                                      IssueState issueState) const {
  return std::ranges::any_of(categories, [&](Category each) { return GetIssueState(each) == issueState; });
}

const NetworkStateManager::IssueProps* NetworkStateManager::GetFirstIssueProps(std::span<const Category> categories,
                                                                               IssueState state) const {
  for (const Category category : categories) {
    const Status& status = StatusOf(category);
    if (status.State == state) return status.IssueProps ? &*status.IssueProps : nullptr;
  }
  return nullptr;
}

void NetworkStateManager::Connect() {
  SetState(Category::Zentro, IssueState::Good);
  Hux::Zentro::SubSystem::SetState(Hux::Zentro::SubSystemState::Connected);
}
