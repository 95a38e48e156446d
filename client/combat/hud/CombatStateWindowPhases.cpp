// The battle's clock, and the announcements of its phases.
#include <fmt/format.h>

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/fx/AudioManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"

using toolkit::AlphaTween;
using toolkit::ScaleTween;
using toolkit::Tween;
using WylCombatSim::SimCombatState;

// Detects a new phase by comparing this frame's state with the last one. The appearance is updated
// before the time, because it may show or hide the clock, and a hidden clock isn't updated.
void CombatStateWindow::UpdateTimers() {
  const SimCombatState& state = m_simKnob->userData.combatState;
  const bool isNewPhase = state.phase != m_lastCombatState.phase;
  if (isNewPhase) UpdateStateAppearance(state);
  if (TimerLabel->Owner().IsActive()) UpdateCombatStateTime(state);
  if (isNewPhase) AnnouncePhase(state.phase);
  const auto* frame = m_simKnob->userData.deployBarInfo.cachedRef_lastAppliedLogicFrame;
  if (frame && SpecialDeployRoot) {
    m_timedDeploys.Update(frame->simBlob.playerFrameDataInfo, *SpecialDeployRoot, SpecialDeployPrefab.Get());
  }
  // Stored last, because the steps above still need the previous phase.
  m_lastCombatState = state;
}

// Without this name, players think that the battle is over when the clock has run out.
static std::string_view NameOf(SimBridge::eCombatPhase phase) {
  switch (phase) {
    case SimBridge::kCP_Combat1: return "ID_COMBAT_FIRST_HALF";
    case SimBridge::kCP_Combat2: return "ID_COMBAT_SECOND_HALF";
    default: return "";
  }
}

void CombatStateWindow::UpdateStateAppearance(const SimCombatState& state) {
  using namespace SimBridge;
  static const Color kYellow{1, 0.9215686f, 0.01568628f, 1};
  BugsnagNox::LeaveBreadcrumb("CombatStateWindow UpdateStateAppearance phase=" +
                              std::string(engine::EnumName(state.phase)));
  // Relies on the order of the enumeration: each phase before the first half counts as the lead-up
  // to the battle.
  if (FullScreenTimerLabel) FullScreenTimerLabel->Owner().SetActive(state.phase < kCP_Combat1);
  if (PhaseLabel) {
    const std::string_view name = NameOf(state.phase);
    PhaseLabel->SetText(name);
    // Phases without a name hide the label.
    PhaseLabel->Owner().SetActive(!name.empty());
  }
  if (m_lastCombatState.phase == kCP_Summary) TimerLabel->Owner().SetActive(true);  // the predicted end did not happen
  switch (state.phase) {
    case kCP_Preview: return TimerLabel->SetColor({1, 0, 0, 1});
    case kCP_Combat1:
    case kCP_Combat2: return TimerLabel->SetColor({1, 1, 1, 1});
    case kCP_Overtime: return TimerLabel->SetColor(kYellow);
    case kCP_Summary: return TimerLabel->Owner().SetActive(false);
    default: return;
  }
}

// ---- The clock

void CombatStateWindow::UpdateCombatStateTime(const SimCombatState& state) {
  const auto seconds = static_cast<std::int32_t>(state.durationRemaining);
  if (seconds == m_lastDurationRemaining) return;
  m_lastDurationRemaining = seconds;
  UpdateCombatStateTimeLabel(state);
  Pulse(m_timerLabelTweener.Get());
  Pulse(m_fullScreenTimerLabelTweener.Get());
}

void CombatStateWindow::UpdateCombatStateTimeLabel(const SimCombatState& state) {
  // Counts the second that is under way, so the clock doesn't show zero while time is left: 59.4
  // becomes 60 and is shown as 1:00, and 0.4 is shown as 0:01.
  const std::int32_t seconds = static_cast<std::int32_t>(state.durationRemaining) + 1;
  const std::string text = fmt::format("{}:{:02}", seconds / 60, seconds % 60);
  TimerLabel->SetText(text);
  if (FullScreenTimerLabel && FullScreenTimerLabel->Owner().IsActive()) FullScreenTimerLabel->SetText(text);
}

// Pulses the clock if only a few seconds are left. Called once per second.
void CombatStateWindow::Pulse(AlphaTween* tween) const {
  constexpr std::int32_t kLastSeconds = 3;
  if (!tween) return;
  // This compares whole seconds without the one that the label adds, so pulsing begins when the
  // clock shows 0:04.
  if (m_lastDurationRemaining <= kLastSeconds) {
    tween->SetEnabled(true);
    tween->ResetToBeginning();
    tween->PlayForward();
  } else if (tween->IsEnabled()) {
    // A following phase can put more time on the clock while a pulse is still running. Full
    // opacity is restored, since the tween may have been stopped halfway.
    tween->SetEnabled(false);
    tween->SetValue(1);
  }
}

// ---- Announcements

void CombatStateWindow::AnnouncePhase(SimBridge::eCombatPhase phase) {
  using namespace SimBridge;
  // Listeners hear of each new phase, including those that have no message.
  ReactiveViewLayer::Dispatcher::Dispatch(CombatPhase{phase});
  switch (phase) {
    case kCP_Combat1:
      return PlayPhaseMessage({PhaseMessageStartBattleColorTop, PhaseMessageStartBattleColorBot,
                               "ID_PHASE_MESSAGE_COMBAT_START", "ui_combat_intro", /*delay=*/0, /*scale=*/1.5f});
    case kCP_Combat2:
      return PlayPhaseMessage({PhaseMessageEnergyUpColorTop, PhaseMessageEnergyUpColorBot, "ID_PHASE_MESSAGE_ENERGY_UP",
                               "ui_combat_energy_up", /*delay=*/0, /*scale=*/1});
    case kCP_Overtime:
      return PlayPhaseMessage({PhaseMessageOvertimeColorTop, PhaseMessageOvertimeColorBot,
                               "ID_PHASE_MESSAGE_SUDDEN_DEATH", "ui_combat_sudden_death", /*delay=*/0.5f,
                               /*scale=*/1.25f});
    // Once the battle is over, messages that are still waiting would be out of date.
    case kCP_Summary: return StopPhaseMessages();
    default: return;
  }
}

// Queues a message and starts the routine if none is running. A message is dropped only if the
// same text is still waiting and the cooldown from the last one shown hasn't passed. If one is
// shown at 10.0, a duplicate of a waiting message is dropped at 10.5 but accepted at 11.5.
void CombatStateWindow::PlayPhaseMessage(const PhaseMessage& message) {
  const auto& queue = m_phaseMessageQueue;
  const bool isWaiting = engine::Contains(queue, message.message, &PhaseMessage::message);
  if (isWaiting && engine::time::Game() < m_playEnergyCooldown) return;
  m_phaseMessageQueue.push_back(message);
  if (!m_playingPendingMessages) StartRoutine(PlayPhaseMessageCor(), "PlayPhaseMessageCor");
}

void CombatStateWindow::StopPhaseMessages() {
  // The stopped routine never reaches its own reset of this flag. If it stayed true,
  // PlayPhaseMessage would not start another routine.
  m_playingPendingMessages = false;
  m_phaseMessageQueue.clear();
  StopRoutine("PlayPhaseMessageCor");
}

static constexpr float kMessageFadeSeconds = 0.25f;

static void FadeAndScale(toolkit::Widget& group, float alpha, float scale, Tween::Method method) {
  AlphaTween::Begin(group.Owner(), kMessageFadeSeconds, alpha)->method = method;
  ScaleTween::Begin(group.Owner(), kMessageFadeSeconds, engine::Vector3(scale))->method = method;
}

// Shows the queued messages one after another, including those added meanwhile. Without a delay,
// each takes 1.5 seconds: 0.25 to appear, 1 to stay and 0.25 to vanish. The overtime message takes
// 2, because it waits half a second first.
engine::Routine CombatStateWindow::PlayPhaseMessageCor() {
  constexpr float kHoldSeconds = 1, kEndScale = 0.75f;
  m_playingPendingMessages = true;
  while (!m_phaseMessageQueue.empty()) {
    // Has to be a copy, because the element is removed at once while the message is needed until
    // the fade-out.
    const PhaseMessage message = m_phaseMessageQueue.front();
    m_phaseMessageQueue.pop_front();
    co_await engine::Seconds(message.delay);
    ShowPhaseMessage(message);
    // ShowPhaseMessage has only started the fade-in, so this wait covers that as well as the time
    // on screen.
    co_await engine::Seconds(kMessageFadeSeconds + kHoldSeconds);
    // Shrinks relative to the message's own scale: 1.5 ends at 1.125.
    FadeAndScale(*PhaseMessageWidget, 0, message.scale * kEndScale, Tween::Method::EaseOut);
    co_await engine::Seconds(kMessageFadeSeconds);
    PhaseMessageWidget->Owner().SetActive(false);
  }
  // Nothing is awaited between the last test of the queue and this line, so no message can be
  // added in between and left waiting.
  m_playingPendingMessages = false;
}

void CombatStateWindow::ShowPhaseMessage(const PhaseMessage& message) {
  constexpr float kCooldownSeconds = 1, kStartScale = 5;
  for (const auto& label : {PhaseMessageLabelShadow, PhaseMessageLabel}) {
    label->SetText(message.message);
    // Languages other than English keep the horizontal spacing but get no vertical spacing.
    if (!m_languageIsEn) label->SetSpacing({label->Spacing().x, 0});
  }
  // Only the front label gets the gradient; the shadow keeps its own color.
  PhaseMessageLabel->SetGradient(true);
  PhaseMessageLabel->SetGradientTop(message.topColor);
  PhaseMessageLabel->SetGradientBottom(message.botColor);
  WylGameplay::AudioManager::Play(message.audioId);
  // Starts the period in which PlayPhaseMessage drops duplicates.
  m_playEnergyCooldown = engine::time::Game() + kCooldownSeconds;

  PhaseMessageWidget->Owner().SetActive(true);
  // The starting values are set before the tweens begin: the text is invisible at five times its
  // size, then shrinks to the message's scale while it fades in.
  PhaseMessageWidget->Owner().SetLocalScale(engine::Vector3(kStartScale));
  PhaseMessageWidget->SetAlpha(0);
  FadeAndScale(*PhaseMessageWidget, 1, message.scale, Tween::Method::EaseIn);
}
