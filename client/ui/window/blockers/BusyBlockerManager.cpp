/*
 * Holds the set of raised flags and the callbacks that wait for the blocker to show or hide.
 * Changes to the set end in Update, which makes the window refresh itself. The window reports back
 * through OnBlockerOpened and OnBlockerClosed, and these run the waiting callbacks in the order of
 * the flag list.
 */
#include "client/ui/window/blockers/BusyBlockerManager.h"

#include <algorithm>

#include "client/ui/window/blockers/BusyBlocker.h"
#include "engine/core/Find.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

REGISTER_CLASS(BusyBlockerManager, engine::Component);

static std::span<const BlockerFlag* const> AllFlags() {
  const auto* manager = UI::BusyBlockerFlagManager::Instance();
  // Without a loaded list the span is empty, so nothing blocks and there is no blocking reason.
  return manager ? std::span(manager->BlockerFlags()) : std::span<const BlockerFlag* const>();
}

BusyBlockerManager& BusyBlockerManager::Instance() {
  static engine::Ref<BusyBlockerManager> instance;
  if (!instance) {
    engine::SceneObject* host = engine::SceneObject::Create("BusyBlockerManager");
    host->KeepAcrossScenes();
    instance = host->Add<BusyBlockerManager>();
  }
  return *instance;
}

void BusyBlockerManager::AddBlocker(const BlockerFlag* flag, const Action<>& callback) {
  // Must be stored before Update, because the window can report its opening within that call.
  // Several callbacks for one flag add up.
  if (callback) onOpened_[flag] += callback;
  activeFlags_.insert(flag);
  Update();
}

void BusyBlockerManager::RemoveBlocker(const BlockerFlag* flag, const Action<>& callback) {
  const bool wasRaised = activeFlags_.erase(flag) > 0;
  if (wasRaised && callback) onClosed_[flag] += callback;
  if (!wasRaised && callback) callback();
  Update();
}

void BusyBlockerManager::RemoveAllBlockers() {
  activeFlags_.clear();
  // The set is already empty here, so flags that a callback raises are kept, and the Update below
  // shows them.
  OnBlockerClosed();
  Update();
}

bool BusyBlockerManager::IsBlocking() const {
  return std::ranges::any_of(AllFlags(), [&](const BlockerFlag* flag) { return flag->Blocking && HasFlag(flag); });
}

const BlockerFlag* BusyBlockerManager::GetBlockingReason() const {
  const auto flags = AllFlags();
  return engine::FindIf(flags, [&](const BlockerFlag* flag) { return HasFlag(flag); });
}

float BusyBlockerManager::GetDisplayDelay(const BlockerFlag* flag) const {
  const float* delay = engine::FindByKey(Config.DisplayDelayPerBlockerFlag, flag);
  return delay ? *delay : 0;
}

void BusyBlockerManager::SetBusyBlockerInstance(UI::BusyBlocker* window) {
  // Lets a new window pick up flags that were raised before it existed.
  window_ = window;
  Update();
}

void BusyBlockerManager::Update() {
  if (window_) window_->UpdateBlocker();
}

// Removes the callbacks before calling them, because they may raise and drop flags, and add new callbacks.
void BusyBlockerManager::Call(Callbacks& waiting, const BlockerFlag* flag) {
  if (const auto callbacks = waiting.extract(flag)) callbacks.mapped()();
}

// Calls back for the flag that is shown, and for all flags over which it takes precedence.
void BusyBlockerManager::OnBlockerOpened() {
  const auto flags = AllFlags();
  // With flags 2 and 5 raised in a list of 8, this covers 2 to 7, raised or not. With none raised
  // it is empty. It is a copy because a callback could load a new list, which would leave the span
  // dangling.
  const std::vector<const BlockerFlag*> coveredFlags(std::ranges::find(flags, GetBlockingReason()), flags.end());
  for (const BlockerFlag* flag : coveredFlags) Call(onOpened_, flag);
}

void BusyBlockerManager::OnBlockerClosed() {
  const auto flags = AllFlags();
  for (const BlockerFlag* flag : std::vector(flags.begin(), flags.end())) {
    // Callers still waiting for the opening are called too, ahead of those waiting for the
    // closing, so nobody waits for a flag that is gone.
    Call(onOpened_, flag);
    Call(onClosed_, flag);
  }
}

}  // namespace Hux
