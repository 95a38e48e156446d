/*
 * Ties a toolkit button to a list of conditions. Initialize stores the callbacks and conditions
 * and applies them through UpdateState, which shows or hides the button by the first condition
 * that fails. OnTap searches the conditions again, so a tap follows their state at that moment.
 */
#include "client/ui/kit/ButtonFeedbackController.h"

#include "engine/core/Find.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ButtonFeedbackController, engine::Component);

static constexpr std::array kColoredStates = {toolkit::Feedback::State::Normal, toolkit::Feedback::State::Hover,
                                              toolkit::Feedback::State::Pressed};

void ButtonFeedbackController::Initialize(const Hux::Action<UserData>& validTapCB, const UserData& userData,
                                          std::vector<ReasonDesc> actions) {
  // Runs once, so that a repeated Initialize neither attaches OnTap twice nor records colors that
  // were changed since.
  if (!m_button) {
    m_button = Owner().Get<toolkit::Button>();
    toolkit::Listener::Get(Owner()).onClick += {this, &ButtonFeedbackController::OnTap};
    for (std::size_t i = 0; i < m_colors.size(); ++i) m_colors[i] = m_button->ColorOf(kColoredStates[i]);
  }
  m_validTapCB = validTapCB;
  m_userData = userData;
  m_actions = std::move(actions);
  UpdateState();
}

const ButtonFeedbackController::ReasonDesc* ButtonFeedbackController::FindFailing() const {
  return engine::FindIf(m_actions, [&](const ReasonDesc& reason) { return !reason.IsValidCB(m_userData); });
}

void ButtonFeedbackController::UpdateState() {
  const ReasonDesc* failedReason = FindFailing();
  // Later failures don't count: if the first failing condition doesn't hide the button, it stays
  // visible even if the second one would.
  Owner().SetActive(!failedReason || !failedReason->HideButtonOnInvalid);
  SetStateValid(!failedReason);
}

void ButtonFeedbackController::SetStateValid(bool valid) {
  m_allActionsValid = valid;
  if (!valid) return;
  for (std::size_t i = 0; i < m_colors.size(); ++i) m_button->SetColor(kColoredStates[i], m_colors[i]);
}

void ButtonFeedbackController::OnTap(engine::SceneObject*) {
  const ReasonDesc* failedReason = FindFailing();
  // A copy, so the action outlives m_actions if the callback calls Initialize again.
  const Hux::Action<UserData> callback = failedReason ? failedReason->ActionAttemptCB : m_validTapCB;
  if (callback) callback(m_userData);
}
