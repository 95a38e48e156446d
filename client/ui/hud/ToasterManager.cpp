/*
 * Keeps waiting messages sorted by urgency and lets one routine hand them to the alert widget, one
 * at a time. Each new message is sorted in, after which it starts the routine, cuts the current
 * message short or simply waits. The routine polls at a fixed interval, compares the current
 * message's expiry time with the game clock and takes the next from the front of the queue.
 * m_currentToast ties the two sides together: while it is set the routine keeps running, and once
 * it is empty the next message must start a new one.
 */
#include "client/ui/hud/ToasterManager.h"

#include <algorithm>
#include <random>
#include <utility>

#include "client/combat/session/CombatLordContext.h"
#include "client/fx/AudioManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/hud/AlertUI.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/NoticePosition.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "engine/assets/Resources.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(ToasterManager, engine::Component);

using engine::time::Game;

static constexpr float kToastCheckIntervalSeconds = 0.25f;

static engine::Ref<ToasterManager> toasterManager;

ToasterManager* ToasterManager::Instance() { return toasterManager.Get(); }

void ToasterManager::Initialize() {
  if (toasterManager) return;
  engine::resources::LoadTemplate("UI/SharedComponents/HUD/Toaster")->Instantiate()->KeepAcrossScenes();
}

void ToasterManager::OnCreate() {
  toasterManager = this;
  // A message closed by the player ends like an interrupted one: its successor may follow after
  // DelayBetweenToasts instead of the full duration.
  if (AlertWidget) AlertWidget->OnUserClose += {this, &ToasterManager::ExpireCurrentToastNow};
}

// ---- The queue

void ToasterManager::Toast(const std::string& msg, AlertStyle style, float duration, int priority) {
  if (Instance()) Instance()->QueueToaster(msg, {}, {}, style, duration, priority);
}

void ToasterManager::QueueToaster(const std::string& msg, Hux::Action<> ignoreCb, Hux::Action<> acceptCb,
                                  AlertStyle style, float duration, int priority) {
  Queue({msg, duration, std::move(ignoreCb), std::move(acceptCb), priority, style, ShouldShowBorder(style)});
}

static bool IsInBattle() {
  using Tracker = ReactiveViewLayer::ViewStateTracker;
  const Tracker* tracker = Tracker::Instance();
  return tracker && tracker->CurrentState().GMode == Tracker::GameMode::Combat;
}

// A battle without a context counts as running, so the room for the clock is given up only once a
// context reports completion.
static bool IsBattleClockShown() {
  const auto battle = WylGameplay::CombatLordContext::CurrentCombatContext();
  return IsInBattle() && !(battle && battle->IsCombatComplete());
}

// Whether messages must leave room for the line that announces an event. Not while a dialog is open: it covers the
// line, and lower messages would cover its title.
static bool IsEventAnnounced() {
  return TickerStore::Instance().GetState()->currentlyShowingTicker() &&
         MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::PersistentTickerUI) &&
         !Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Modal());
}

void ToasterManager::Queue(ToastData toast) {
  m_toastQueue.push_back(std::move(toast));
  ProcessToaster();
}

// Expects a queue that is not empty, since it reads the front; Queue has just added a message. The
// stable sort keeps messages of equal priority in order of arrival. Before the first message
// appears, each new one restarts the routine and its initial wait, so a burst is sorted as a
// whole: priorities 2, 0, 1 are shown as 0, 1, 2.
void ToasterManager::ProcessToaster() {
  std::ranges::stable_sort(m_toastQueue, {}, &ToastData::Priority);
  if (!m_currentToast) {
    StopRoutine(m_updateRoutine);
    m_updateRoutine = StartRoutine(UpdateToasterCor());
  } else if (m_toastQueue.front().Priority < m_currentToast->Priority) {
    // The replaced message stays in m_currentToast until the routine notices the new expiry time,
    // which leaves the widget DelayBetweenToasts to clear. A message of equal priority does not
    // get here, because the comparison is strict.
    ExpireCurrentToastNow();
    if (AlertWidget) AlertWidget->CancelCurrentToast();
  }
}

void ToasterManager::ExpireCurrentToastNow() {
  if (m_currentToast) m_currentToast->Expires = Game() + DelayBetweenToasts;
}

// Emptying m_currentToast is what allows the next message to start a routine again, so it must go
// together with stopping the old one.
void ToasterManager::ClearAllToasts() {
  StopRoutine(m_updateRoutine);
  m_toastQueue.clear();
  m_currentToast.reset();
  if (AlertWidget) AlertWidget->CancelCurrentToast();
}

// ---- Showing messages

engine::Routine ToasterManager::UpdateToasterCor() {
  co_await engine::Seconds(kToastCheckIntervalSeconds);
  ShowNextToast();
  const void* window = WindowBehindNotices();
  while (m_currentToast) {
    co_await engine::Seconds(kToastCheckIntervalSeconds);
    // Opening or closing a window can change whether room is needed for an event's line, so a
    // message already on screen is moved as well. The pointers serve only to detect the change.
    const void* oldWindow = std::exchange(window, WindowBehindNotices());
    if (AlertWidget && window != oldWindow) PlaceToast();
    if (m_currentToast && Game() > m_currentToast->Expires) ShowNextToast();
  }
}

void ToasterManager::ShowNextToast() {
  m_currentToast.reset();
  if (m_toastQueue.empty()) return;
  m_currentToast = std::move(m_toastQueue.front());
  m_toastQueue.erase(m_toastQueue.begin());
  const float maxWait = BalanceDataFacade::Instance().global_values().ToastExpirationThreshold;
  // The dropped message remains current with Expires at 0, which keeps the routine's loop alive
  // and makes the very next check move on. With a threshold of 20, a message queued at 100 is
  // dropped from 120 on.
  if (Game() >= m_currentToast->EnqueueTS + maxWait) return;  // too old; the next tick tries the next message
  // Shown at 10 with a duration of 3 and a delay of 0.5, a message expires at 13.5 and gives way
  // at the first check after that.
  m_currentToast->Expires = Game() + m_currentToast->Duration + DelayBetweenToasts;
  // Passing a copy keeps the reference valid throughout ShowToast, even if m_currentToast is reset
  // meanwhile.
  ShowToast(ToastData(*m_currentToast));
}

// The sound's id is built from the enumerator's name, so Error gives "ui_toast_error" and renaming
// a style changes its sound. Styles whose id is not in the audio configuration stay silent.
static void PlayToastSound(AlertStyle style) {
  const std::string sound = "ui_toast_" + engine::ToLower(engine::EnumName(style));
  const auto* rules = RulesFacade::Instance().rules;
  if (rules && rules->AudioConfig.Find(sound)) WylGameplay::AudioManager::Play(sound);
}

void ToasterManager::ShowToast(const ToastData& toast) {
  PlayToastSound(toast.Style);
  if (!AlertWidget) return;
  AlertWidget->Initialize(toast.Message, GetColorFromStyle(toast.Style), toast.IgnoreActionCb, toast.AcceptActionCb,
                          toast.Duration, toast.ShowBorder, toast.Style == AlertStyle::Alert);
  PlaceToast();
}

// Needs an AlertWidget; both callers check for it first.
void ToasterManager::PlaceToast() {
  constexpr float kDistance = 76;  // leaves room for both lines of a battle's clock, or for the line of an event
  AlertWidget->SetDownwardOffset(IsBattleClockShown() || IsEventAnnounced() ? kDistance : 0);
}

engine::Color ToasterManager::GetColorFromStyle(AlertStyle style) const {
  switch (style) {
    case AlertStyle::Error: return ErrorColor;
    case AlertStyle::Alert: return AlertColor;
    case AlertStyle::Warning: return WarningColor;
    case AlertStyle::Notification: return NotificationColor;
    case AlertStyle::Good: return GoodColor;
  }
  // Reached only by a value that is none of the enumerators; the message then appears in magenta.
  // Leaving out a default label lets compilers warn when a new style has no case.
  engine::log::Warning("Unhandled Alert Style: {}. Update GetColorFromStyle in ToasterManager",
                       static_cast<int>(style));
  return {1, 0, 1, 1};
}

// ---- Samples

void ToasterManager::UnitTestAddToasts() {
  StopRoutine(m_sampleRoutine);
  m_sampleRoutine = StartRoutine(UnitTestCor());
}

engine::Routine ToasterManager::UnitTestCor() {
  using enum AlertStyle;
  const Hux::Action<> accept = [] { engine::log::Info("Alert Accepted"); };
  const Hux::Action<> ignore = [] { engine::log::Info("Alert Ignored"); };
  const std::vector<ToastData> samples = {
      {"Your commander supplies are low.", 10, ignore, accept, 1, Warning},
      {"We are under attack!", 10, ignore, accept, 0, Alert},
      {"Fruit Crafter is now idle.", 3, ignore, accept, 2, Notification},
      {"You're doing Great! 3 of 5 daily tasks complete.", 3, ignore, {}, 3, Good},
      {"Your alliance started a rally!", 3, ignore, accept, 1, Good},
      {"The 'Good Vibes' event is starting soon.", 3, ignore, {}, 2, Notification},
  };
  std::minstd_rand random(std::random_device{}());
  std::uniform_real_distribution<float> pause(6, 14);
  co_await engine::Seconds(1);
  for (std::size_t i = 0; i < samples.size(); ++i) {
    // The first two samples are queued without a pause, to show the sorting: the warning with
    // priority 1 goes in first, yet the alert with priority 0 overtakes it.
    if (i >= 2) co_await engine::Seconds(pause(random));
    const ToastData& toast = samples[i];
    QueueToaster(toast.Message, toast.IgnoreActionCb, toast.AcceptActionCb, toast.Style, toast.Duration,
                 toast.Priority);
  }
}
