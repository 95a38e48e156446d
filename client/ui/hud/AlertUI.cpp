/*
 * Runs the message as a cycle of states: Showing, Shown, Hiding, Hidden. Initialize and the
 * closing methods only record the wanted state. OnFrame, called by the update of NoxTimeManager,
 * notices the change and lets Enter start the motion and the timer of the new state. OnCreate has
 * to come first, because it stores the color and the position of the template, from which later
 * messages are derived.
 */
#include "client/ui/hud/AlertUI.h"

#include <vector>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/NoticePosition.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Platform.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(AlertUI, engine::Component);

using toolkit::AlphaTween;

void AlertUI::OnCreate() {
  toolkit::Listener::Get(*AcceptButton).onClick += {this, &AlertUI::OnAccept};
  toolkit::Listener::Get(*IgnoreButton).onClick += {this, &AlertUI::OnIgnore};
  m_origColor = Background->GetColor();
  m_alignerWidget = HeaderAligner->Owner().Get<toolkit::Widget>();
  m_tweenColorBg = Background->Owner().Get<toolkit::ColorTween>();
  m_tweenColorBorder = BorderVignette->Owner().Get<toolkit::ColorTween>();
  BorderContainer->Get<toolkit::Widget>()->SetAlpha(0);
  // SetDownwardOffset overwrites the tween's target, so the original is kept here. Otherwise, the
  // offsets of successive messages would add up.
  if (ToasterMotion) m_restingPosition = ToasterMotion->to;
  // Called directly, because both state fields begin as Hidden and OnFrame would see no change.
  Enter(State::Hidden);
}

void AlertUI::OnStart() { NoxTimeManager::Instance().OnUpdate += {this, &AlertUI::OnFrame}; }
void AlertUI::OnDestroy() { NoxTimeManager::Instance().OnUpdate -= {this, &AlertUI::OnFrame}; }

void AlertUI::Initialize(const std::string& message, const Color& color, Hux::Action<> ignoreCb, Hux::Action<> acceptCb,
                         float duration, bool showBorder, bool shouldVibrate) {
  m_state = State::Showing;
  Header->SetText(message);
  Duration = duration;
  IgnoreActionCb = std::move(ignoreCb);
  AcceptActionCb = std::move(acceptCb);
  m_showBorder = showBorder;
  m_shouldVibrate = shouldVibrate;
  IgnoreButtonContainer->SetActive(true);
  // Without a callback there is nothing to accept, so only the ignore button remains.
  AcceptButtonContainer->SetActive(static_cast<bool>(AcceptActionCb));
  // Comes after the text and the buttons are set, since aligning earlier would use those of the
  // previous message.
  HeaderAligner->Reposition();
  Background->UpdateAnchors();
  SetColor(color);
}

void AlertUI::SetCollidersEnabled(bool on) {
  std::vector<engine::Collider*> colliders;
  Owner().GetAllInChildren(colliders, engine::Inactive::Included);
  for (engine::Collider* collider : colliders) collider->SetEnabled(on);
}

void AlertUI::SetDownwardOffset(float units) {
  if (!ToasterMotion) return;
  const float top = ScreenRatioManager::Instance().Top();
  // The search works in screen coordinates, the tween relative to the top. With a top of 400, a
  // resting position of -100 and 50 units, 250 is preferred. If 220 is found instead, the tween's
  // target becomes -180.
  const engine::Vector2 preferredPosition(0, top + m_restingPosition.y - units);
  const engine::Vector2 size(Background->Width(), Background->Height());
  SetCollidersEnabled(false);  // the message must not count as an obstacle to itself
  ToasterMotion->to.y = FindNoticePosition(preferredPosition, size).y - top;
  SetCollidersEnabled(true);
  // The slide is over in this state, so the new target has to be applied directly.
  if (m_state == State::Shown) ToasterMotion->SetValue(ToasterMotion->to);
}

static void SetTweenColors(const engine::Ref<toolkit::ColorTween>& tween, const engine::Color& from,
                           const engine::Color& to) {
  if (!tween) return;
  tween->from = from;
  tween->to = to;
}

void AlertUI::SetColor(const Color& color) {
  constexpr float kDimFactor = 0.85f;
  const Color dimmed(color.r * kDimFactor, color.g * kDimFactor, color.b * kDimFactor, color.a * kDimFactor);
  Background->SetColor(color);
  SetTweenColors(m_tweenColorBg, color, dimmed);
  // The border ignores the alpha of the given color: its tween goes from 0.3 to 0.7.
  const Color faint(color.r, color.g, color.b, 0.3f);
  BorderVignette->SetColor(faint);
  SetTweenColors(m_tweenColorBorder, faint, Color(dimmed.r, dimmed.g, dimmed.b, 0.7f));
}

// ---- Animation

void AlertUI::OnFrame() {
  // Enter runs once per change. A state that the timer reaches below is entered in the next frame.
  if (engine::SetIfChanged(m_prevState, m_state)) Enter(m_state);
  if (m_state == State::Hidden) return;
  if (m_state == State::Shown) Vibrate();
  m_stateDur -= engine::time::FrameTime();
  // Relies on the order of the enumerators. Hidden is the last one and returns above, so the value
  // can't run past it.
  if (m_stateDur <= 0) m_state = static_cast<State>(static_cast<int>(m_state) + 1);
}

void AlertUI::Enter(State state) {
  m_stateDur = kMotionDur;
  switch (state) {
    case State::Showing:
      SetRendering(true);
      // Also fades to 0, because this message may replace one whose border is still visible.
      FadeBorder(m_showBorder ? 1 : 0);
      Slide(ToasterIn);
      break;
    case State::Shown:
      // A duration of 3 leaves 2.8 seconds here after 0.2 of sliding in. Sliding out takes another
      // 0.2.
      m_stateDur = Duration - kMotionDur;
      // Zero makes the first vibration start at once.
      vibrateDur = 0;
      vibrateCount = 0;
      break;
    case State::Hiding:
      FadeBorder(0);
      Slide(ToasterOut);
      break;
    case State::Hidden:
      SetRendering(false);
      if (!ToasterMotion) return;
      // Stopped before the reset, because CancelCurrentToast can hide the message in the middle of
      // a slide.
      ToasterMotion->SetEnabled(false);
      ToasterMotion->SetValue(ToasterMotion->from);  // above the screen, where it can't be tapped
  }
}

void AlertUI::SetRendering(bool on) {
  m_alignerWidget->SetRendering(on);
  BorderContainer->Get<toolkit::Widget>()->SetRendering(on);
  BorderVignette->SetRendering(on);
  for (const auto& tween : {m_tweenColorBg, m_tweenColorBorder}) {
    if (tween) tween->SetEnabled(on);
  }
}

void AlertUI::FadeBorder(float alpha) { AlphaTween::Begin(*BorderContainer, kMotionDur, alpha); }

void AlertUI::Slide(const engine::Curve& curve) {
  if (!ToasterMotion) return;
  ToasterMotion->SetEnabled(true);
  ToasterMotion->curve = curve;
  ToasterMotion->ResetToBeginning();
  ToasterMotion->PlayForward();
}

void AlertUI::Vibrate() {
  if (!m_shouldVibrate) return;
  vibrateDur -= engine::time::FrameTime();
  if (vibrateDur > 0) return;
  engine::platform::Vibrate();
  ++vibrateCount;
  const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  if (vibrateCount < config.AlertVibrateCount) {
    vibrateDur = config.AlertVibrateFrequency;
  } else {
    // The count is checked after vibrating, so there is at least one vibration. With a count of 3,
    // they come at once and after one and two intervals. Initialize has to request the next
    // series.
    m_shouldVibrate = false;
  }
}

// ---- The player's answer

void AlertUI::InternalClose() {
  AcceptActionCb = IgnoreActionCb = {};
  // A hidden message stays hidden, as Hiding would make it play the slide out.
  if (m_state != State::Hidden) m_state = State::Hiding;
}

void AlertUI::UserClose() { engine::NotifyAll("AlertUI.OnUserClose", OnUserClose); }

void AlertUI::Close(Hux::Action<> answer) {
  // A second tap during the slide out does nothing, so an answer is given only once.
  if (m_state == State::Hiding || m_state == State::Hidden) return;
  if (answer) answer();
  UserClose();
  InternalClose();
}
