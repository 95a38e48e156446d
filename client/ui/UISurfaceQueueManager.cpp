/*
 * Gives queued surfaces their turn one by one. Each frame, the tick either moves the next item
 * from m_queue to m_currentActive, counts down its delay and calls its callback, or counts down
 * its timeout. Whether the callback is still set tells these last two phases apart. The item
 * leaves when Finish gets its id or its timeout ends, and the next frame selects another.
 */
#include "client/ui/UISurfaceQueueManager.h"

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/core/Time.h"

using Hux::Flag;
using ReactiveViewLayer::ViewState;

int UISurfaceQueueManager::Add(SurfaceCallback maySurfaceCallback, float triggerDelay, float autoTimeout,
                               engine::Value customData, TriggerFlags triggerFlags, PropertyFlags propertyFlags) {
  m_queue.push_back({NEXT_ID, triggerDelay, autoTimeout, std::move(maySurfaceCallback), std::move(customData),
                     triggerFlags, propertyFlags, LocalPlayerUtils::uid()});
  return NEXT_ID++;
}

int UISurfaceQueueManager::PauseQueue(float autoTimeout) {
  // A surface that was already started goes back too. Its callback is empty, so on its next turn
  // it only holds the queue for the rest of its timeout, unless Finish removes it before.
  if (m_currentActive) m_queue.push_front(std::move(*m_currentActive));
  m_currentActive = QueueItem{.id = NEXT_ID, .autoTimeoutSeconds = autoTimeout};
  return NEXT_ID++;
}

void UISurfaceQueueManager::Finish(int id) {
  if (m_currentActive && m_currentActive->id == id) m_currentActive.reset();
  std::erase_if(m_queue, [id](const QueueItem& item) { return item.id == id; });
}

static engine::Routine CallIfNotOpened(Hux::WindowInfoPtr window, engine::Action<> done) {
  while (window->state == Hux::WindowInfo::State::Loading) co_await engine::NextFrame();
  // A window that did not open has no Closed event to wait for, so without this call the queue
  // would be held until the timeout.
  if (!window->window) done();
}

void UISurfaceQueueManager::CallWhenClosed(const Hux::WindowInfoPtr& window, const DoneCallback& done) {
  window->AddListenerOnce(Hux::WindowInfo::Event::Closed, [done](const Hux::WindowInfoPtr&) { done(); });
  Hux::Coroutines::Run(CallIfNotOpened(window, done));
}

bool UISurfaceQueueManager::HasPropertyFlag(PropertyFlags flag) const {
  const auto hasFlag = [flag](const QueueItem& item) {
    // An item has the flag if adding it changes nothing: for BlockRegionUI, 1 with 1 stays 1, but
    // 0 becomes 1.
    return Flag::Set(item.propertyFlags, flag) == item.propertyFlags;
  };
  return (m_currentActive && hasFlag(*m_currentActive)) || std::ranges::any_of(m_queue, hasFlag);
}

bool UISurfaceQueueManager::IsRegionUIBlocked() {
  return m_instance && m_instance->HasPropertyFlag(PropertyFlags::BlockRegionUI);
}

// ---- Each frame

void UISurfaceQueueManager::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  if (!m_currentActive) return SelectNext();
  const float frameTime = engine::time::FrameTime();
  if (m_currentActive->maySurfaceCallback) {
    if (WouldBeMissed(m_currentActive->triggerFlags)) {
      // Back at the front, it keeps its place and its remaining delay: after 0.5 of 2 seconds, 1.5
      // are left.
      m_queue.push_front(std::move(*m_currentActive));
      return m_currentActive.reset();
    }
    if ((m_currentActive->triggerDelaySeconds -= frameTime) <= 0) StartCurrent();
  } else if ((m_currentActive->autoTimeoutSeconds -= frameTime) <= 0) {
    m_currentActive.reset();
  }
}

void UISurfaceQueueManager::SelectNext() {
  const auto immediate = std::ranges::find_if(
      m_queue, [](const QueueItem& item) { return Flag::IsSet(item.triggerFlags, TriggerFlags::Immediate); });
  const auto candidate = immediate == m_queue.end() ? m_queue.begin() : immediate;
  // Only this candidate is considered. An Immediate surface that must wait therefore holds back
  // the others as well.
  if (candidate == m_queue.end() || MustWait(candidate->triggerFlags)) return;
  m_currentActive = std::move(*candidate);
  m_queue.erase(candidate);
}

bool UISurfaceQueueManager::MustWait(TriggerFlags flags) {
  const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  const ViewState state = tracker ? tracker->CurrentState() : ViewState();
  const bool hasNoMode = state.GMode == ViewState::GameMode::None;
  if (Flag::IsSet(flags, TriggerFlags::WaitForPopupsToClose) && UIUtils::ArePopupsOpen()) return true;
  if (Flag::IsSet(flags, TriggerFlags::WaitForIdleView) &&
      (state.View != ViewState::ViewMode::Idle || hasNoMode || UIUtils::ArePopupsOpen() || UIUtils::AreModalsOpen() ||
       TourManager::Instance().HasTour())) {
    return true;
  }
  if (Flag::IsSet(flags, TriggerFlags::WaitTillOutOfCombatMode) &&
      (hasNoMode || state.GMode == ViewState::GameMode::Combat)) {
    return true;
  }
  // Without this check, a surface could be selected only for the next tick to put it back.
  return WouldBeMissed(flags);
}

// Whether a surface with these flags would be lost or covered now. A change of the game mode closes all windows, and
// cinematics and the tutorial's speaker cover them: the player could not close them, nor do what the speaker asks for.
bool UISurfaceQueueManager::WouldBeMissed(TriggerFlags flags) {
  const bool waitsForIdleView = Flag::IsSet(flags, TriggerFlags::WaitForIdleView);
  if (WylGameplay::GameModeCog::IsTransitioning()) {
    return waitsForIdleView || Flag::IsSet(flags, TriggerFlags::WaitTillOutOfCombatMode);
  }
  const bool isSpeaking = NUEHUD::IsSpeaking() && !NUEStore::Instance().MayBeInterrupted();
  return waitsForIdleView && (WylApp::CinematicStore::IsPlaying() || isSpeaking);
}

void UISurfaceQueueManager::StartCurrent() {
  if (m_currentActive->uid != LocalPlayerUtils::uid()) return m_currentActive.reset();  // another player has signed in
  // Emptying the callback marks the surface as started. This and the copies come before the call
  // because the callback may call `done` at once, and Finish then destroys m_currentActive.
  const auto callback = std::exchange(m_currentActive->maySurfaceCallback, {});
  const engine::Value customData = m_currentActive->customData;
  // Holds the id, not the item: a late `done`, after the timeout, can't end the surface that
  // follows.
  callback(customData, [id = m_currentActive->id] {
    if (m_instance) m_instance->Finish(id);
  });
}
