/*
 * Keeps one state and optional props for each connection category, and tells listeners when a
 * state changes. Reports enter through SetState, which has FixProps replace or complete the texts
 * before it stores them. Readers ask with a list of categories, whose order decides whose props
 * they get. Connect also reports the subsystem itself as connected.
 */
#include "client/session/NetworkStateManager.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxCriticalError.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"

using Hux::Localizer;
using Hux::Zentro::Hub;
using WylApp::NoxCriticalError;

// Chooses the texts for the player. An outdated app, maintenance and a wrong clock have their own texts. All other
// disconnections share one text, and only developers see the caller's text.
void NetworkStateManager::FixProps(IssueState state, IssueProps& props) {
  // The description doubles as an error code here. This case and the next apply in any state, not
  // just to disconnections.
  if (props.Description == Hub::ERROR_ZENTRO_MIN_VERSION) {
    props.Title = "ID_FATAL_UPDATE_REQUIRED_HEADLINER";
    props.Description = "ID_FATAL_UPDATE_REQUIRED_MESSAGE";
    props.ButtonLabel = "ID_FATAL_BUTTON_UPDATE";
    props.ButtonCallback = NoxCriticalError::OnUpdateApp;
    return;
  }
  if (props.Description == Hub::ERROR_ZENTRO_MAINTENANCE) {
    props.Title = "ID_FATAL_MAINTENANCE_HEADLINER";
    props.Description = "ID_FATAL_MAINTENANCE_MESSAGE";
    props.ButtonLabel = "ID_FATAL_BUTTON_RESTART";
    props.ButtonCallback = NoxCriticalError::OnRestartApp;
    return;
  }
  if (!props.Description.empty()) {
    const bool isText = Localizer::HasText(props.Description);
    // Must come before the description is replaced below, or the caller's text would be lost.
    props.DeveloperText = isText ? Localizer::GetString(props.Description)
                                 : "Following text only displayed in debug:\n" + props.Description;
  }
  if (state != IssueState::Disconnected) return;
  // Weak and Bad have returned above with the caller's text. A title or callback from the caller
  // stays in place here too.
  if (props.Description != Hub::ERROR_CLOCK) props.Description = Localizer::GetString("ID_FATAL_ERROR_MESSAGE");
  props.ButtonLabel = "ID_FATAL_BUTTON_RESTART";
}

void NetworkStateManager::SetState(Category category, IssueState state, std::optional<IssueProps> props) {
  // The category's number is the index, so a new category needs a larger m_states.
  Status& status = m_states[static_cast<std::size_t>(category)];
  const bool isChanged = engine::SetIfChanged(status.State, state);
  if (props) FixProps(state, *props);
  // A report without props clears the earlier ones, even if the state is the same.
  status.IssueProps = std::move(props);
  // New props under an unchanged state are stored without a notification.
  if (isChanged) engine::NotifyAll("NetworkStateManager.OnChanged", OnChanged);
}

bool NetworkStateManager::HasCategoriesWithIssueState(std::span<const Category> categories,
                                                      IssueState issueState) const {
  return std::ranges::any_of(categories, [&](Category each) { return GetIssueState(each) == issueState; });
}

const NetworkStateManager::IssueProps* NetworkStateManager::GetFirstIssueProps(std::span<const Category> categories,
                                                                               IssueState state) const {
  for (const Category category : categories) {
    const Status& status = StatusOf(category);
    // The search ends at the first match, even one without props. If Zentro and WorldServer are
    // both Bad and only WorldServer has props, the result is null. The pointer leads into
    // m_states, so it must not be kept across a later SetState.
    if (status.State == state) return status.IssueProps ? &*status.IssueProps : nullptr;
  }
  return nullptr;
}

void NetworkStateManager::Connect() {
  SetState(Category::Zentro, IssueState::Good);
  // The qualified name is needed because this class's own SetState hides the inherited one.
  Hux::Zentro::SubSystem::SetState(Hux::Zentro::SubSystemState::Connected);
}
