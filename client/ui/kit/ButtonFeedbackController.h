#pragma once

#include <array>
#include <optional>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Value.h"
#include "toolkit/controls/Button.h"

// A button that works only while all conditions are met. Otherwise a tap calls the `ActionAttemptCB` of the first
// failing condition. Call UpdateState after anything that may change a condition.
class ButtonFeedbackController : public engine::Component {
 public:
  using UserData = engine::Value;
  struct ReasonDesc {
    Hux::Function<bool, UserData> IsValidCB;
    Hux::Action<UserData> ActionAttemptCB;  // called for a tap while the condition fails
    bool HideButtonOnInvalid = false;
  };

  // Every callback receives `userData`.
  void Initialize(const Hux::Action<UserData>& validTapCB, const UserData& userData,
                  std::vector<ReasonDesc> actions = {});
  void UpdateState();
  void SetStateValid(bool valid);
  bool AllActionsValid() const { return m_allActionsValid; }

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(m_validTapCB, m_userData, m_actions, m_button, m_colors, m_allActionsValid);
  }

 private:
  const ReasonDesc* FindFailing() const;  // the first failing condition; null if there is none
  void OnTap(engine::SceneObject*);

  Hux::Action<UserData> m_validTapCB;
  UserData m_userData;
  std::vector<ReasonDesc> m_actions;
  engine::Ref<toolkit::Button> m_button;
  std::array<std::optional<engine::Color>, 3> m_colors;  // original colors: normal, hover, pressed
  bool m_allActionsValid = false;
};
